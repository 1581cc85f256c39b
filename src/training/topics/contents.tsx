import { Image, StyleSheet } from 'react-native'
import { Icon } from '#/ui/pictures/Icon'
import type { IconName } from '#/ui/pictures/icons'
import { StyleConstants } from '#/ui/StyleConstants'
import { DateFormat } from '#/ui/texts/DateFormat'
import { FixedText } from '#/ui/texts/FixedText'
import type { CourseSubtopic } from './subtopic'

export function Stars({ progress, maxProgress }: { progress: number; maxProgress: number }) {
  const text = `${progress}/${maxProgress}`
  return (
    <>
      <Image source={require('../../../assets/img/category_stars.png')} resizeMode="contain" style={styles.stars} />
      <FixedText style={styles.detail}>{text}</FixedText>
    </>
  )
}

export function Detail({ icon, text }: { icon: IconName; text?: string }) {
  return (
    <>
      <Icon name={icon} size={18} color={StyleConstants.COLORS.DARK_GREY_2} />
      {!!text && <FixedText style={styles.detail}>{text}</FixedText>}
    </>
  )
}

/** What a subtopic holds: words or exercises with the learner's points, or a lesson with its length. */
export function SubtopicContent({ subtopic }: { subtopic: CourseSubtopic }) {
  const { progress = 0, maxProgress = 1, words, exercise, video, audio, article } = subtopic
  const length = DateFormat.formatSecondsToMinutes
  // Exercises that this version can't play have no points.
  if ((words || exercise) && maxProgress > 0) return <Stars progress={progress} maxProgress={maxProgress} />
  if (video) return <Detail icon="video" text={length(video.videoSeconds ?? 0)} />
  if (audio) return <Detail icon="headphones" text={length(audio.audioSeconds ?? 0)} />
  return article ? <Detail icon="book" /> : null
}

const styles = StyleSheet.create({
  stars: { width: 25, height: 20 },
  detail: { fontFamily: StyleConstants.FONT_FAMILIES.NORMAL, fontSize: 14, color: StyleConstants.COLORS.DARK_GREY_2 },
})

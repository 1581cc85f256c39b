import { useEffect, useState } from 'react'
import { Image, StyleSheet, View } from 'react-native'
import { TranslationsHelper } from '#/content/TranslationsHelper'
import { isPersonalCourse } from '#/core/courseTitle'
import { LanguageTables } from '#/core/LanguageTables'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { useStore } from '#/core/useStore'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { FlagComponent } from '#/ui/courses/FlagComponent'
import { flagOfLanguage } from '#/ui/courses/flagOfLanguage'
import { Animation } from '#/ui/pictures/Animation'
import { Icon } from '#/ui/pictures/Icon'
import { useDownloadedPicture } from '#/ui/pictures/useDownloadedPicture'
import { Progress } from '#/ui/progress/Progress'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { fitText, sized } from '#/ui/texts/fitWords'
import { useLoaded } from '#/ui/useLoaded'

interface Props {
  language: UserLanguageModel
  /** Given back with a press, together with the address of the picture. */
  number: number
  onPress: (number: number, picture: string) => void
  /** Chosen, or to be chosen from; without it the card has no mark. */
  isMarked?: boolean
  /** Storage path of the course's picture. */
  image?: string
  /** A lower card, which doesn't tell whether the course's content is there. */
  matchCenter?: boolean
  showData?: 'training' | 'match'
}

/** One of the user's courses, to be chosen. */
export function TickerUserLanguageBox(props: Props) {
  const { language, number, onPress, isMarked, image, matchCenter, showData } = props
  const translations = useStore((store) => store.coursesTranslations)
  const colorPrimary = useStore((store) => store.colorPrimary)
  const isPersonal = isPersonalCourse(language.getTitle())
  const picture = useDownloadedPicture(isPersonal ? '' : image, 'COURSE_CARD_PICTURE')
  const flag = isPersonal ? flagOfLanguage(LanguageTables.LLONGTOL[language.getLanguage()]) : ''
  const name = TranslationsHelper.translateCourseDisplayName(
    language.getLanguage(),
    language.getCleanedTitle(),
    translations,
  )
  return (
    <Touchable
      aria-label={name}
      aria-selected={isMarked}
      onPress={() => onPress(number, picture || flag)}
      style={({ pressed }) => [styles.card, matchCenter && styles.lowCard, pressed && styles.pressed]}
    >
      <View style={styles.picture}>
        {picture !== undefined && (
          <Image
            source={picture ? { uri: picture } : require('../../../assets/img/example_dict.jpg')}
            resizeMode="cover"
            style={styles.fill}
          />
        )}
        {!!flag && <FlagComponent imgName={flag} width={40} height={30} style={styles.flag} />}
      </View>
      <FixedText
        numberOfLines={showData ? 2 : 4}
        ellipsizeMode="tail"
        style={[styles.name, sized(fitText(name, FONT_SIZES.NORMAL, showData ? ABOVE_DATA : NAME))]}
      >
        {name}
      </FixedText>
      <View style={styles.data}>
        {showData === 'training' && <WordProgress language={language} />}
        {showData === 'match' && (
          <FixedText style={[styles.play, { color: colorPrimary }]}>{t('TITLE__PLAY_NOW')}</FixedText>
        )}
      </View>
      {!matchCenter && <SyncStatus language={language} />}
      {isMarked !== undefined && (
        <View style={styles.mark}>{isMarked && <Icon name="md-checkmark" size={18} color={colorPrimary} />}</View>
      )}
    </Touchable>
  )
}

/** The way to another course, in a row of cards. It stays, though no row has it. */
export function AddCourseBox({ matchCenter, onPress }: { matchCenter?: boolean; onPress: () => void }) {
  return (
    <Touchable
      onPress={onPress}
      style={({ pressed }) => [styles.card, matchCenter && styles.lowCard, pressed && styles.pressed]}
    >
      <View style={[styles.picture, styles.addPicture]}>
        <View style={styles.addFrame}>
          <Icon name="md-add" size={36} color={COLORS.DARK_GREY_1} />
        </View>
      </View>
      <FixedText numberOfLines={3} style={styles.name}>
        {t('BUTTON__SELECT_NEW_COURSE')}
      </FixedText>
    </Touchable>
  )
}

/** The words that are started, and those that are learnt. */
function WordProgress({ language }: { language: UserLanguageModel }) {
  const { user, logger } = useStore()
  const colorPrimary = useStore((store) => store.colorPrimary)
  const [course, title] = [language.getLanguage(), language.getTitle()]
  const { value: words = { started: 0, learnt: 0, all: 0 } } = useLoaded(async () => {
    const sum = { started: 0, learnt: 0, all: 0 }
    if (!course && !title) return sum
    const topics = await new LocalDatabaseService(logger).getTopicProgress(user.getId(), course, title)
    for (const topic of topics.values()) {
      const { progress1, progress2 } = topic.getProgresses()
      sum.started += progress1
      sum.learnt += progress2
      sum.all += topic.getWords().length
    }
    return sum
  }, [user, course, title])
  return (
    <Progress
      width={114}
      height={10}
      max={1 + words.all}
      progress1={words.started}
      progress2={words.learnt}
      colorPrimary={colorPrimary}
      backgroundColor={COLORS.GRAY_000}
    />
  )
}

const cloudDownload = () => import('../../../assets/animations/cloudDownload.json')

/** Whether all of the course is on the device. Once it is, it stays. */
function SyncStatus({ language }: { language: UserLanguageModel }) {
  const { contentLoader } = useStore()
  const [course, title] = [language.getLanguage(), language.getTitle()]
  const [isComplete, setIsComplete] = useState(() => contentLoader.progressPerCourse[course]?.[title] === 1)
  useEffect(() => {
    if (isComplete) return
    const progressWatcher = (share: number) => share === 1 && setIsComplete(true)
    contentLoader.addProgressPerCourseWatcher(course, title, progressWatcher)
    return () => {
      // There is one place for each course, and another card may have taken it.
      if (contentLoader.progressPerCourseWatcher[course]?.[title] === progressWatcher)
        contentLoader.removeProgressPerCourseWatcher(course, title)
    }
  }, [contentLoader, course, title, isComplete])
  const picture = isComplete ? require('../../../assets/img/cloud_ok.png') : require('../../../assets/img/cloud-bg.png')
  return (
    <View style={styles.cloud}>
      <Image source={picture} resizeMode="contain" style={styles.fill} />
      {!isComplete && <Animation loop source={cloudDownload} style={StyleSheet.absoluteFill} />}
    </View>
  )
}

const { COLORS, FONT_FAMILIES, FONT_SIZES } = StyleConstants
const WIDTH = 130
/** Below the picture of the lower card. */
const NAME = { width: WIDTH - 16, height: 60 }
const ABOVE_DATA = { ...NAME, height: 40 }

const styles = StyleSheet.create({
  card: {
    width: WIDTH,
    height: 190,
    borderRadius: 10,
    backgroundColor: COLORS.WHITE,
    boxShadow: '0 1px 4px rgba(0,0,0,0.2)',
  },
  lowCard: { height: 176 },
  pressed: { opacity: 0.7 },
  picture: {
    width: WIDTH,
    height: 104.5,
    overflow: 'hidden',
    borderTopStartRadius: 10,
    borderTopEndRadius: 10,
  },
  fill: { width: '100%', height: '100%' },
  flag: { position: 'absolute', start: 8, top: 8 },
  name: {
    paddingHorizontal: 8,
    paddingTop: 6,
    fontFamily: FONT_FAMILIES.BUTTON,
    fontSize: FONT_SIZES.NORMAL,
    color: COLORS.DARK_GREY_3,
  },
  data: { flex: 1, justifyContent: 'flex-end', paddingHorizontal: 8, paddingBottom: 8 },
  play: { fontFamily: FONT_FAMILIES.BUTTON, fontSize: FONT_SIZES.SMALL },
  mark: {
    position: 'absolute',
    top: 6,
    end: 6,
    width: 26,
    height: 26,
    borderRadius: 13,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: COLORS.WHITE,
  },
  cloud: { position: 'absolute', top: 6, end: 6, width: 26, height: 26 },
  addPicture: { alignItems: 'center', justifyContent: 'center', backgroundColor: COLORS.LIGHT_GREY_2 },
  addFrame: {
    width: 64,
    height: 64,
    borderWidth: 2,
    borderStyle: 'dashed',
    borderColor: COLORS.DARK_GREY_1,
    borderRadius: 6,
    alignItems: 'center',
    justifyContent: 'center',
  },
})

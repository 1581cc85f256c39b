import { Image, StyleSheet, View } from 'react-native'
import type { ChallengePostRecord } from '#/core/records/challenges'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { SmallText } from '#/ui/texts/SmallText'

export type OnPostLinkPressed = (post: ChallengePostRecord, firstButton?: boolean) => void

interface Props {
  post: ChallengePostRecord
  onPostLinkPressed: OnPostLinkPressed
}

const formatDate = (time: number) => new Date(time).toLocaleDateString()

/** News of a challenge. Cards of the same texts are equally high, however many buttons they have. */
export function ChallengePost({ post, onPostLinkPressed }: Props) {
  const { releaseDate, headline = '', image, description = '', buttonText, secondButtonText } = post
  return (
    <View style={styles.card}>
      <SmallText text={formatDate(releaseDate)} />
      <HeadingSmall text={headline} />
      {!!image && <Image source={{ uri: image }} resizeMode="contain" style={styles.picture} />}
      <RegularText text={description} style={styles.text} />
      <View style={styles.buttons}>
        {!!buttonText && <ButtonPrimary text={buttonText} buttonPressed={() => onPostLinkPressed(post)} />}
        {!!buttonText && !!secondButtonText && (
          <ButtonPrimary text={secondButtonText} buttonPressed={() => onPostLinkPressed(post, false)} />
        )}
      </View>
    </View>
  )
}

const { COLORS, PADDING_MEDIUM } = StyleConstants

export const POST_WIDTH = 100 * ScreenMetrics.AllArea.vw - 48
const INNER_WIDTH = POST_WIDTH - 2 * PADDING_MEDIUM

const styles = StyleSheet.create({
  card: { flexGrow: 1, width: POST_WIDTH, padding: PADDING_MEDIUM, backgroundColor: COLORS.WHITE },
  picture: { width: INNER_WIDTH, height: 0.5625 * INNER_WIDTH, borderRadius: 8 },
  text: { flexGrow: 1 },
  buttons: { justifyContent: 'flex-end', gap: PADDING_MEDIUM, minHeight: 124 },
})

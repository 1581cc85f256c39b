import { Image, StyleSheet, View } from 'react-native'
import type { LeaguePlayer } from '#/core/records/monthlyChallenge'
import { isLayoutRightToLeft } from '#/platform/device'
import { ProfilePicture } from '#/ui/people/ProfilePicture'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { fitWords, sized } from '#/ui/texts/fitWords'
import { RegularText } from '#/ui/texts/RegularText'
import { textStyles } from '#/ui/texts/textStyles'
import { ROW_HEIGHT } from './playersTable'
import { ScoreFormatHelper } from './ScoreFormatHelper'

const MEDALS = [
  require('../../../assets/img/badges/goldmedal.png'),
  require('../../../assets/img/badges/silvermedal.png'),
  require('../../../assets/img/badges/bronzemedal.png'),
]

interface Props {
  player: Omit<LeaguePlayer, 'position'>
  playerPosition: number
  /** The row of this user has a frame. */
  myId: string
  /** Of the frame. */
  color: string
}

/** A row of a table of players: place, who it is, a medal for the first three, points. */
export function LeagueEntryComponent({ player, playerPosition, myId, color }: Props) {
  const { firebaseId, name, character, score } = player
  const medal = MEDALS[playerPosition - 1]
  const place = `${playerPosition}.`
  // Without letters it has no direction of its own, and the dot would stand before the number.
  const writingDirection = isLayoutRightToLeft() ? 'rtl' : 'ltr'
  return (
    <View style={[styles.row, firebaseId === myId && [styles.own, { borderColor: color }]]}>
      <FixedText style={[textStyles.regular, styles.place, { writingDirection }]}>{place}</FixedText>
      <View style={styles.picture}>
        <ProfilePicture size={PICTURE} firebaseUserId={firebaseId} character={character} />
      </View>
      <View style={styles.name}>
        <FixedText
          numberOfLines={3}
          style={[textStyles.bold, sized(fitWords(name, FONT_SIZES_REDESIGN.TEXT_IMPORTANT, NAME))]}
        >
          {name}
        </FixedText>
      </View>
      <View style={styles.medal}>
        {medal && <Image source={medal} resizeMode="contain" style={styles.medalPicture} />}
      </View>
      <View style={styles.score}>
        <RegularText text={ScoreFormatHelper.getFormatedScoreText(score)} />
      </View>
    </View>
  )
}

const { COLORS, FONT_SIZES_REDESIGN, HORIZONTAL_PADDING, IS_SMALL_SCREEN, WINDOW_WIDTH } = StyleConstants
const PICTURE = IS_SMALL_SCREEN ? 46 : 60
const MEDAL = IS_SMALL_SCREEN ? 34 : 50
/** Before the name, and before its heading. */
export const GAP = IS_SMALL_SCREEN ? 8 : HORIZONTAL_PADDING
/** As wide as its share of the row, below. */
const NAME = ((WINDOW_WIDTH - 3 * HORIZONTAL_PADDING - GAP) * 16) / 42

const styles = StyleSheet.create({
  row: {
    height: ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 1.5 * HORIZONTAL_PADDING,
    backgroundColor: COLORS.WHITE,
  },
  own: { borderTopWidth: 2, borderBottomWidth: 2 },
  place: { flex: 6 },
  picture: { flex: 7 },
  name: { flex: 16, marginStart: GAP },
  medal: { flex: 5, alignItems: 'center' },
  medalPicture: { width: MEDAL, height: MEDAL },
  score: { flex: 8, alignItems: 'flex-end' },
})

import { Platform, StyleSheet, View } from 'react-native'
import type { MatchModel } from '#/core/records/MatchModel'
import type { MatchUserModel } from '#/core/records/MatchUserModel'
import type { SponsorModel } from '#/core/records/SponsorModel'
import { ScoreLine } from '#/match/boards/ScoreLine'
import { t } from '#/texts/texts'
import { TrikotComponent } from '#/ui/people/TrikotComponent'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { fits, fitText, sized } from '#/ui/texts/fitWords'

interface Props {
  match: MatchModel
  colorPrimary: string
  /** The viewer's. */
  sponsor?: SponsorModel
}

/** How a match has ended: both players with the score between them. */
export function MatchResultSmall({ match, colorPrimary, sponsor }: Props) {
  const [home, guest] = [match.getHomeUser(), match.getGuestUser()]
  const jersey = (side: MatchUserModel) => (
    <TrikotComponent
      key={side.getUserCharacter()}
      character={side.getUserCharacter()}
      size="Large"
      resizeMode="contain"
      userSponsorId={sponsor?.getSponsorID() ?? 0}
      style={styles.jersey}
    />
  )
  const isLong = [home, guest].some((side) => !fits(side.getUserName(), NAME_SIZE, NAME))
  const name = (side: MatchUserModel) => (
    <FixedText
      style={[styles.nameText, isLong && styles.longName, sized(fitText(side.getUserName(), NAME_SIZE, NAME, isLong))]}
    >
      {side.getUserName()}
    </FixedText>
  )
  return (
    <View style={styles.card}>
      <View style={[styles.bar, { backgroundColor: colorPrimary }]}>
        <FixedText numberOfLines={1} adjustsFontSizeToFit style={styles.title}>
          {t('DESCRIPTION_MATCH_RESULT_SMALL__STANDINGS_UPPER_COLON')}
        </FixedText>
      </View>
      <View style={styles.row}>
        <View style={styles.side}>
          <View style={[styles.name, styles.homeName]}>{name(home)}</View>
          {jersey(home)}
        </View>
        <View style={styles.middle}>
          <ScoreLine home={home.getScore()} guest={guest.getScore()} room={SCORE} style={styles.score} />
        </View>
        <View style={styles.side}>
          {jersey(guest)}
          <View style={styles.name}>{name(guest)}</View>
        </View>
      </View>
    </View>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, FONT_FAMILIES, FONT_SIZES } = StyleConstants
const { vw, vh } = ScreenMetrics.SafeArea
/** Widths of the two sides and of the middle, in hundredths of the window's. */
const [SIDE, MIDDLE] = [36, 18]
const JERSEY = 14 * vw
/** Margins of a name, towards the card's edge and towards the jersey. */
const [OUTSIDE, INSIDE] = [4, 8]
const NAME_SIZE = Math.max(12, 2 * vh)
const NAME = { width: SIDE * vw - JERSEY - OUTSIDE - INSIDE, height: 12 * vh }
const SCORE = { width: MIDDLE * vw, fontSize: (Platform.OS === 'ios' ? 3.5 : 4) * vh }

const styles = StyleSheet.create({
  card: {
    marginTop: 5 * vh,
    overflow: 'hidden',
    borderRadius: BORDER_RADIUS_LARGE,
    backgroundColor: COLORS.WHITE,
  },
  bar: { height: 5 * vh, justifyContent: 'center' },
  title: { textAlign: 'center', color: COLORS.WHITE, fontFamily: FONT_FAMILIES.LARGE, fontSize: FONT_SIZES.NORMAL },
  row: { flexDirection: 'row', alignItems: 'center', height: 15 * vh },
  side: { flex: SIDE, flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  jersey: { width: JERSEY, height: 12 * vh },
  name: { flex: 1, paddingStart: INSIDE, paddingEnd: OUTSIDE },
  homeName: { alignItems: 'flex-end', paddingStart: OUTSIDE, paddingEnd: INSIDE },
  nameText: { maxWidth: '100%', fontFamily: FONT_FAMILIES.LARGE },
  longName: { fontFamily: FONT_FAMILIES.COND_BOLD },
  middle: { flex: MIDDLE },
  score: { fontFamily: FONT_FAMILIES.LARGE },
})

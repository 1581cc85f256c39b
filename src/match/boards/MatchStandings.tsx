import { StyleSheet, View } from 'react-native'
import type { MatchModel } from '#/core/records/MatchModel'
import type { MatchUserModel } from '#/core/records/MatchUserModel'
import type { SponsorModel } from '#/core/records/SponsorModel'
import { AD_SPACES } from '#/ui/courses/adSpaces'
import { SponsorComponent } from '#/ui/courses/SponsorComponent'
import { TrikotComponent } from '#/ui/people/TrikotComponent'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { fitText, sized } from '#/ui/texts/fitWords'
import { textStyles } from '#/ui/texts/textStyles'
import { CIRCLE_RISE } from './CountdownCircle'
import { ScoreLine } from './ScoreLine'

interface Props {
  match: MatchModel
  /** Of the learner who looks. */
  sponsor?: SponsorModel
  /** Of the players. */
  homeSponsor?: SponsorModel | null
  guestSponsor?: SponsorModel | null
}

/** The running score, between the two who play for it. */
export function MatchStandings({ match, homeSponsor, guestSponsor, ...shared }: Props) {
  const [home, guest] = [match.getHomeUser(), match.getGuestUser()]
  return (
    <View style={styles.bar}>
      <Player {...shared} player={home} logoOf={homeSponsor} />
      <View style={styles.middle}>
        <ScoreLine home={home.getScore()} guest={guest.getScore()} room={SCORE} style={styles.score} />
      </View>
      <Player {...shared} player={guest} logoOf={guestSponsor} isGuest />
    </View>
  )
}

interface PlayerProps extends Pick<Props, 'sponsor'> {
  player: MatchUserModel
  logoOf?: SponsorModel | null
  isGuest?: boolean
}

function Player({ player, logoOf, isGuest, sponsor }: PlayerProps) {
  const character = player.getUserCharacter()
  const name = player.getUserName()
  return (
    <View style={styles.player}>
      <View style={[styles.pictures, isGuest && styles.mirrored]}>
        <View style={styles.logo}>
          {logoOf && (
            <SponsorComponent
              key={logoOf.getSponsorID()}
              sponsor={logoOf}
              adSpace={AD_SPACES.LIVE_READY}
              transparentBackground
              style={styles.logo}
            />
          )}
        </View>
        <TrikotComponent
          key={character}
          character={character}
          size="Large"
          userSponsorId={sponsor?.getSponsorID() ?? 0}
          style={styles.avatar}
        />
      </View>
      <FixedText style={[textStyles.regular, styles.name, sized(fitText(name, FONT_SIZES_REDESIGN.TEXT, NAME))]}>
        {name}
      </FixedText>
    </View>
  )
}

const { COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN, PADDING_SMALL, WINDOW_WIDTH } = StyleConstants
const { vw, vh } = ScreenMetrics.SafeArea
const MIDDLE = 90
const SCORE = { width: MIDDLE, fontSize: Math.min(36, 4 * vh) }
/** For long names, two lines of small letters. */
const NAME = { width: (WINDOW_WIDTH - MIDDLE) / 2 - 8, height: 30 }

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    paddingTop: ScreenMetrics.statusBarHeight,
    borderBottomWidth: 1,
    borderBottomColor: '#ddd',
    backgroundColor: COLORS.WHITE,
  },
  player: { flex: 3, alignItems: 'center' },
  pictures: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: PADDING_SMALL },
  mirrored: { flexDirection: 'row-reverse' },
  logo: { width: Math.min(80, 15 * vw), height: 50 },
  avatar: { width: 50, height: Math.min(80, 8 * vh) },
  name: { maxWidth: '100%', paddingHorizontal: 4, textAlign: 'center' },
  // The clock reaches up into the bar.
  middle: { width: MIDDLE, justifyContent: 'flex-end', paddingBottom: CIRCLE_RISE },
  score: { fontFamily: FONT_FAMILIES_REDESIGN.TEXT, color: '#666666' },
})

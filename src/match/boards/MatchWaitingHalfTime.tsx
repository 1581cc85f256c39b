import { StyleSheet, View } from 'react-native'
import { GameConstants } from '#/core/GameConstants'
import type { MatchUserModel } from '#/core/records/MatchUserModel'
import { t } from '#/texts/texts'
import { StyleConstants } from '#/ui/StyleConstants'
import { Heading } from '#/ui/texts/Heading'
import { SmallText } from '#/ui/texts/SmallText'
import { MatchAvatarContainer } from './MatchAvatarContainer'
import { PhaseFrame } from './PhaseFrame'
import { ScoreLine } from './ScoreLine'

interface Props {
  timeNow: number
  userDeviceStartTime: number
  homeUser: MatchUserModel
  guestUser: MatchUserModel
  colorPrimary: string
}

const { HALF_TIME_LENGTH, MS_TIME_TO_END_FIRST_HALF, MS_TIME_TO_END_HALF_TIME } = GameConstants

/** The score in the middle of a match, and who leads. */
export function MatchWaitingHalfTime({ timeNow, userDeviceStartTime, homeUser, guestUser, ...shared }: Props) {
  const elapsed = timeNow - userDeviceStartTime
  const [home, guest] = [homeUser.getScore(), guestUser.getScore()]
  const [homeLeads, guestLeads] = [home >= guest, guest >= home]
  const player = { ...shared, showUserName: true }
  return (
    <PhaseFrame
      title={t('MESSAGE_MATCH__HALF_TIME_TITLE')}
      number={Math.ceil((MS_TIME_TO_END_HALF_TIME - elapsed) / 1000)}
      fill={(Math.ceil((elapsed - MS_TIME_TO_END_FIRST_HALF) / 1000) - 1) / HALF_TIME_LENGTH}
      colorPrimary={shared.colorPrimary}
      height={4}
    >
      <Heading center text={t('DUZUDUVER__WHO_WILL_WIN')} style={styles.question} />
      <SmallText text={t('DESCRIPTION_MATCH_STANDINGS__STANDINGS_UPPER_COLON')} />
      <ScoreLine
        home={home}
        guest={guest}
        style={styles.score}
        homeStyle={homeLeads && styles.leading}
        guestStyle={guestLeads && styles.leading}
      />
      <View style={styles.players}>
        <View style={styles.player}>
          <MatchAvatarContainer {...player} matchUser={homeUser} showBorder={homeLeads} />
        </View>
        <View style={styles.player}>
          <MatchAvatarContainer {...player} matchUser={guestUser} showBorder={guestLeads} />
        </View>
      </View>
    </PhaseFrame>
  )
}

const { COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN } = StyleConstants

const styles = StyleSheet.create({
  question: { marginTop: 0, marginBottom: 12 },
  score: {
    fontFamily: FONT_FAMILIES_REDESIGN.TEXT,
    fontSize: FONT_SIZES_REDESIGN.HEADLINE_LARGE,
    color: COLORS.GRAY_700,
  },
  leading: { fontFamily: FONT_FAMILIES_REDESIGN.BOLD },
  players: {
    flexShrink: 1,
    flexDirection: 'row',
    justifyContent: 'space-between',
    alignSelf: 'stretch',
    marginTop: 12,
    paddingHorizontal: `${(2 / 21) * 100}%`,
  },
  player: { width: `${(7 / 17) * 100}%`, alignItems: 'center' },
})

import { StyleSheet } from 'react-native'
import { GameConstants } from '#/core/GameConstants'
import type { MatchUserModel } from '#/core/records/MatchUserModel'
import type { SponsorModel } from '#/core/records/SponsorModel'
import { t } from '#/texts/texts'
import { AD_SPACES } from '#/ui/courses/adSpaces'
import { SponsorComponent } from '#/ui/courses/SponsorComponent'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { MatchAvatarContainer } from './MatchAvatarContainer'
import { PhaseFrame } from './PhaseFrame'

interface Props {
  /** Seconds left and in all, for the bar. */
  counter: number
  counterStart: number
  timeNow: number
  userDeviceStartTime: number
  matchUser: MatchUserModel
  colorPrimary: string
  sponsor: SponsorModel
}

/** The last seconds before the first question. */
export function MatchWaiting(props: Props) {
  const { counter, counterStart, timeNow, userDeviceStartTime, colorPrimary, sponsor } = props
  const elapsed = (timeNow - userDeviceStartTime) / 1000
  return (
    <PhaseFrame
      title={t('MESSAGE_MATCH__GET READY!')}
      number={Math.ceil(GameConstants.READY_PHASE_LENGTH - elapsed)}
      fill={(counterStart - counter) / counterStart}
      colorPrimary={colorPrimary}
      height={3}
      footer={
        <SponsorComponent sponsor={sponsor} adSpace={AD_SPACES.LIVE_READY} transparentBackground style={styles.logo} />
      }
    >
      <MatchAvatarContainer matchUser={props.matchUser} colorPrimary={colorPrimary} showBorder showReadyIcon />
    </PhaseFrame>
  )
}

const { vw, vh } = ScreenMetrics.SafeArea

const styles = StyleSheet.create({ logo: { width: 50 * vw, height: Math.min(25 * vw, 14 * vh) } })

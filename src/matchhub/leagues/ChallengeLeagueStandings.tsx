import { StyleSheet, View } from 'react-native'
import { useSelector } from 'react-redux'
import type { ScreenProps } from '#/core/routes'
import type { AppState } from '#/core/state/stateContainer'
import { StyleConstants } from '#/ui/StyleConstants'
import { LeagueHeader } from './LeagueHeader'
import { LeagueTable } from './LeagueTable'
import { useChallengeVisits } from './useChallengeName'

/** The best of the month's challenge, and the user's own place. */
export function ChallengeLeagueStandings(props: ScreenProps<'ChallengeLeagueStandings'>) {
  useChallengeVisits()
  const { standings, loading } = useSelector((state: AppState) => state.challenge)
  return (
    <View style={styles.screen}>
      <LeagueHeader {...props} title="BUTTON__RANK" />
      <LeagueTable players={standings} profile="MatchFriendsUserProfile" hasFailed={!loading} />
    </View>
  )
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: StyleConstants.COLORS.WHITE } })

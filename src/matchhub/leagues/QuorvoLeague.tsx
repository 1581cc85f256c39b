import { useEffect, useEffectEvent, useRef } from 'react'
import { type FlatList, StyleSheet, View } from 'react-native'
import { useSelector } from 'react-redux'
import { AppConfig } from '#/core/AppConfig'
import type { LeaguePlayer } from '#/core/records/monthlyChallenge'
import type { ScreenProps } from '#/core/routes'
import { loadUserStatistics } from '#/core/state/actions'
import type { AppState } from '#/core/state/stateContainer'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { useShown } from '#/ui/useShown'
import { LeagueHeader } from './LeagueHeader'
import { LeagueTable } from './LeagueTable'
import { calculateMyYScroll, findNextLeague } from './playersTable'
import { useLeaguePlayers } from './useLeaguePlayers'

/** The users with whom the user competes for points, as they stand now. */
export function QuorvoLeague(props: ScreenProps<'QuorvoLeague'>) {
  const store = useStore()
  const { leagueData, hasFailed } = useLeaguePlayers()
  const list = useRef<FlatList<LeaguePlayer>>(null)

  const isLoaded = leagueData.length > 0
  const scrollToPlayer = useEffectEvent(() =>
    list.current?.scrollToOffset({ offset: calculateMyYScroll(leagueData, store.user.getFirebaseId()) }),
  )
  // Once, as later changes come while the user reads the table.
  useEffect(() => {
    if (!isLoaded) return
    const timer = setTimeout(() => scrollToPlayer(), 500)
    return () => clearTimeout(timer)
  }, [isLoaded])

  return (
    <View style={styles.screen}>
      <LeagueHeader {...props} title="TABS_TITLE__LEAGUE" />
      {isLoaded && <Promotion onPress={() => list.current?.scrollToOffset({ offset: 0 })} />}
      <LeagueTable ref={list} players={leagueData} profile="FriendsUserProfile" hasFailed={hasFailed} />
    </View>
  )
}

/** What it takes to rise. In the best league, there is nothing to name between the arrows. */
function Promotion({ onPress }: { onPress: () => void }) {
  const store = useStore()
  useShown(() => void store.stateContainer.dispatch(loadUserStatistics(store.user)))
  const score = useSelector((state: AppState) => state.user.userStatistics.getScore())
  const nextLeague = findNextLeague(score)
  if (!nextLeague) return null
  const arrow = <Icon name="arrow-up" size={4 * vh} color={COLORS.DARK_GREY_2} />
  return (
    <Touchable onPress={onPress} style={({ pressed }) => [styles.promotion, pressed && styles.pressed]}>
      {arrow}
      {score < AppConfig.LEAGUE_POINTS[1] && (
        <HeadingSmall
          center
          text={t('DESCRIPTION_LEAGUE_INFORMATION__PROMOTION_WITH_X_POINTS', { count: nextLeague })}
          style={styles.next}
        />
      )}
      {arrow}
    </Touchable>
  )
}

const { COLORS, HORIZONTAL_PADDING } = StyleConstants
const { vh } = ScreenMetrics.SafeAreaWithHeaderAndTabs

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.WHITE },
  promotion: {
    minHeight: 8 * vh,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: HORIZONTAL_PADDING,
    backgroundColor: COLORS.WHITE,
  },
  next: { flex: 1, marginVertical: 0 },
  pressed: { opacity: 0.7 },
})

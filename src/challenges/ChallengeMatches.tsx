import { useMemo } from 'react'
import { FlatList, Image, StyleSheet, View } from 'react-native'
import { useSelector } from 'react-redux'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import type { EventModel } from '#/core/records/EventModel'
import type { ScreenProps } from '#/core/routes'
import type { AppState } from '#/core/state/stateContainer'
import { useStore } from '#/core/useStore'
import { withRematch } from '#/social/feed/rematch'
import { keyOfEvent, TickerEvent } from '#/social/feed/TickerEvent'
import { t } from '#/texts/texts'
import { Header } from '#/ui/layout/Header'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { useLoaded } from '#/ui/useLoaded'

/** The results of these matches, the newest first. The bot of a post gives no rematch. */
export function eventsOfChallenge(events: readonly EventModel[], matchIds: readonly string[]): EventModel[] {
  return events
    .filter((event) => matchIds.includes(String(event.getInsideTriggerValues()[0]?.value?.matchID)))
    .sort((one, other) => other.getTimestamp() - one.getTimestamp())
    .map((event) => withRematch(event, false))
}

/** The matches that the learner has played in the active challenge. */
export function ChallengeMatches({ navigation, route }: ScreenProps<'ChallengeMatches'>) {
  const { user, logger, stateContainer } = useStore()
  const colorPrimary = useStore((store) => store.colorPrimary)
  const results = useSelector((state: AppState) => state.ticker.matchResultEvents)

  const { value: challengeMatches } = useLoaded(async () => {
    const { activeChallengeId } = stateContainer.getState().challengeV2
    const cloud = new FirebaseDatabaseService(user, logger)
    return Object.keys((await cloud.getMatchIdsForChallenge(user.getFirebaseId(), activeChallengeId)) ?? {})
  }, [user])

  const events = useMemo(() => eventsOfChallenge(results, challengeMatches ?? []), [results, challengeMatches])
  return (
    <View style={styles.screen}>
      <Header
        title={t('PREVIOUS_LIVE_MATCHES')}
        backgroundColor={colorPrimary}
        onBack={() => goBackFrom({ navigation, route })}
      />
      {challengeMatches && (
        <FlatList
          data={events}
          keyExtractor={keyOfEvent}
          renderItem={({ item }) => <TickerEvent event={item} />}
          ListHeaderComponent={
            <View style={styles.info}>
              <HeadingSmall text={route.params.title} />
              <View style={styles.played}>
                <Image
                  source={require('../../assets/img/challengeLeague/bestGames.png')}
                  resizeMode="contain"
                  style={styles.picture}
                />
                <RegularText
                  text={t('INFO__CHALLENGE_MATCHES_PLAYED', { matchCount: challengeMatches.length })}
                  style={styles.count}
                />
              </View>
            </View>
          }
          ListEmptyComponent={
            <RegularText center text={t('CHALLENGE_MATCHES__NO_MATCHES_YET_NEW')} style={styles.empty} />
          }
        />
      )}
    </View>
  )
}

const { COLORS, PADDING_LARGE, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  info: { padding: PADDING_MEDIUM, backgroundColor: COLORS.WHITE },
  played: { flexDirection: 'row', alignItems: 'center', gap: PADDING_MEDIUM },
  picture: { width: 120, height: 80 },
  count: { flex: 1 },
  empty: { alignSelf: 'center', padding: PADDING_LARGE, color: COLORS.DARK_GREY_1 },
})

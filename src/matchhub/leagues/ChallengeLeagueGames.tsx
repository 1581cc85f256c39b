import { useMemo } from 'react'
import { Image, ScrollView, StyleSheet, View } from 'react-native'
import { useSelector } from 'react-redux'
import type { EventModel } from '#/core/records/EventModel'
import type { ChallengeGame } from '#/core/records/monthlyChallenge'
import type { ScreenProps } from '#/core/routes'
import type { AppState } from '#/core/state/stateContainer'
import { useStore } from '#/core/useStore'
import { withRematch } from '#/social/feed/rematch'
import { keyOfEvent, TickerEvent } from '#/social/feed/TickerEvent'
import { t } from '#/texts/texts'
import { StyleConstants } from '#/ui/StyleConstants'
import { BoldText } from '#/ui/texts/BoldText'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { Countdown } from './Countdown'
import { LeagueHeader } from './LeagueHeader'
import { ListPlaceholder } from './ListPlaceholder'
import { useChallengeFigures } from './useChallengeFigures'
import { useChallengeName, useChallengeVisits } from './useChallengeName'

const COUNTED = 20

/** The results of the matches that count, in the matches' order. */
export const eventsOfMatches = (matches: readonly ChallengeGame[], results: readonly EventModel[]): EventModel[] =>
  matches
    .slice(0, COUNTED)
    .flatMap(({ matchId }) =>
      results
        .filter((event) => event.getInsideTriggerValues()[0]?.value?.matchID === matchId)
        .map((event) => withRematch(event, false)),
    )

/** The user's best matches of the month. */
export function ChallengeLeagueGames(props: ScreenProps<'ChallengeLeagueGames'>) {
  useChallengeVisits()
  const { matches, loading } = useSelector((state: AppState) => state.challenge)
  const { isKnown, matchCount } = useChallengeFigures()
  const results = useSelector((state: AppState) => state.ticker.matchResultEvents)
  const events = useMemo(() => eventsOfMatches(matches, results), [matches, results])
  return (
    <View style={styles.screen}>
      <LeagueHeader {...props} title="BUTTON__BEST_GAMES" />
      <ScrollView contentContainerStyle={styles.content}>
        <Info />
        <HeadingSmall
          text={t('INFO__X_OF_20_MATCHES', { matchCount: isKnown ? Math.min(matches.length, COUNTED) : matchCount })}
        />
        {!isKnown && <ListPlaceholder hasFailed={!loading} />}
        {isKnown && events.length === 0 && (
          <RegularText center text={t('CHALLENGE_MATCHES__NO_MATCHES_YET')} style={styles.noMatches} />
        )}
        {events.map((event) => (
          <TickerEvent key={keyOfEvent(event)} event={event} />
        ))}
      </ScrollView>
    </View>
  )
}

function Info() {
  const name = useChallengeName()
  const colorPrimary = useStore((store) => store.colorPrimary)
  const { matchCount, points } = useChallengeFigures()
  return (
    <>
      <HeadingSmall text={name} />
      <View style={styles.figures}>
        <Image
          source={require('../../../assets/img/challengeLeague/bestGames.png')}
          resizeMode="contain"
          style={styles.picture}
        />
        <View style={styles.lines}>
          <RegularText text={t('INFO__CHALLENGE_MATCHES_PLAYED', { matchCount })} />
          <BoldText text={t('INFO__CHALLENGE_POINTS', { points })} style={{ color: colorPrimary }} />
        </View>
      </View>
      <View style={styles.countdown}>
        <Countdown />
      </View>
    </>
  )
}

const { COLORS, HORIZONTAL_PADDING, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.WHITE },
  content: { padding: HORIZONTAL_PADDING },
  figures: { flexDirection: 'row', alignItems: 'center' },
  picture: { width: 120, height: 80, marginEnd: HORIZONTAL_PADDING, marginBottom: HORIZONTAL_PADDING },
  lines: { flex: 1, gap: PADDING_SMALL },
  countdown: { marginBottom: HORIZONTAL_PADDING },
  noMatches: { alignSelf: 'center', paddingHorizontal: 3 * HORIZONTAL_PADDING, color: COLORS.DARK_GREY_1 },
})

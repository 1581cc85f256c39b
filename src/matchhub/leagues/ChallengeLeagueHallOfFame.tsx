import { Image, ScrollView, StyleSheet, View } from 'react-native'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { capitalised } from '#/basics/capitalised'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { challengeKeyOf } from '#/match/leagueEntry'
import { t } from '#/texts/texts'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { useLoaded } from '#/ui/useLoaded'
import { useShown } from '#/ui/useShown'
import { HallOfFameEntryComponent } from './HallOfFameEntryComponent'
import { readHallOfFame } from './hallOfFame'
import { LeagueHeader } from './LeagueHeader'
import { ListPlaceholder } from './ListPlaceholder'
import { nameOfMonth } from './monthNames'

const BEST = 3

/** The three best players of every month that is over. */
export function ChallengeLeagueHallOfFame(props: ScreenProps<'ChallengeLeagueHallOfFame'>) {
  const store = useStore()
  const {
    value: hallOfFameData,
    failure,
    isLoading,
  } = useLoaded(async () => {
    const cloud = new FirebaseDatabaseService(store.user, store.logger)
    return readHallOfFame(await cloud.getHallOfFameInfo(challengeKeyOf(store)))
  }, [store, useShown()])
  return (
    <View style={styles.screen}>
      <LeagueHeader {...props} title="BUTTON__HALL_OF_FAME" />
      <ScrollView contentContainerStyle={styles.content}>
        <HeadingSmall text={t('TITLE__CHALLENGE_WHO_WON')} style={styles.heading} />
        <Image
          source={require('../../../assets/img/challengeLeague/hallOfFame.png')}
          resizeMode="contain"
          style={styles.picture}
        />
        {!hallOfFameData && (
          <View style={styles.awaited}>
            <ListPlaceholder hasFailed={!!failure && !isLoading} />
          </View>
        )}
        {hallOfFameData?.map(({ yearAndMonth, winners }) => (
          <View key={yearAndMonth}>
            <HeadingSmall text={titleOfMonth(yearAndMonth)} style={styles.heading} />
            {winners.slice(0, BEST).map((winner, index) => (
              <HallOfFameEntryComponent key={winner.firebaseId} player={winner} playerPosition={index + 1} />
            ))}
          </View>
        ))}
      </ScrollView>
    </View>
  )
}

/** Of 2023_03: March 2023 Winners */
function titleOfMonth(yearAndMonth: string) {
  const [year, month] = yearAndMonth.split('_')
  return `${capitalised(nameOfMonth(Number(month) - 1))} ${year} ${t('TITLE_BADGES__WINNERS')}`
}

const { COLORS, HORIZONTAL_PADDING, PADDING_LARGE } = StyleConstants
const { vw } = ScreenMetrics.SafeAreaWithTabs
const width = 60 * vw - 2 * HORIZONTAL_PADDING

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.WHITE },
  content: { paddingBottom: PADDING_LARGE },
  heading: { marginHorizontal: HORIZONTAL_PADDING },
  picture: { width, height: 0.6 * width, margin: HORIZONTAL_PADDING, alignSelf: 'center' },
  awaited: { height: 80 * vw, justifyContent: 'center' },
})

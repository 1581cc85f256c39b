import { useNavigation } from '@react-navigation/native'
import { useMemo, useState } from 'react'
import { Image, Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { useSelector } from 'react-redux'
import { AppConfig } from '#/core/AppConfig'
import type { EventModel } from '#/core/records/EventModel'
import type { AppState } from '#/core/state/stateContainer'
import { useStore } from '#/core/useStore'
import { CourseHeader, NoActiveCourse } from '#/home/CourseHeader'
import { requireEnoughWords } from '#/match/matchConditions'
import { withRematch } from '#/social/feed/rematch'
import { keyOfEvent, TickerEvent } from '#/social/feed/TickerEvent'
import { type TextKey, t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { Animation } from '#/ui/pictures/Animation'
import { Icon } from '#/ui/pictures/Icon'
import { Loading } from '#/ui/progress/Loading'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { useShown } from '#/ui/useShown'
import { Countdown } from './leagues/Countdown'
import { useChallengeFigures } from './leagues/useChallengeFigures'
import { useChallengeName, useChallengeVisits } from './leagues/useChallengeName'
import { SearchingOpponentPopup } from './SearchingOpponentPopup'

const MOST_EVENTS = 20

/** The first screen of the match tab: the month's challenge, two ways into a match, invitations and results. */
export function DuzuDuverOverview() {
  const store = useStore()
  const navigation = useNavigation()
  const { activeUserCourse, loadingCourses } = useSelector((state: AppState) => state.userCourses)
  const { matchInvitationEvents, matchResultEvents } = useSelector((state: AppState) => state.ticker)
  const [isSearching, setIsSearching] = useState(false)

  useShown(() => void store.openInvitePopup())
  useChallengeVisits()

  const invitations = useMemo(
    () => matchInvitationEvents.slice(0, MOST_EVENTS).filter((event) => event.getEventValues()[1]),
    [matchInvitationEvents],
  )
  const results = useMemo(
    () =>
      matchResultEvents
        .slice(0, MOST_EVENTS)
        .filter((event) => event.getOutsideTriggerValues()[0]?.value)
        .map((event) => withRematch(event, true)),
    [matchResultEvents],
  )

  if (loadingCourses)
    return (
      <View style={styles.screen}>
        <CourseHeader />
        <Loading loadingText={t('LOADING_COURSE__COURSE')} />
      </View>
    )
  if (!activeUserCourse)
    return (
      <View style={styles.screen}>
        <CourseHeader />
        <NoActiveCourse />
      </View>
    )

  const { userLanguage } = activeUserCourse
  const findOpponent = async () => {
    if (!(await requireEnoughWords(store))) return
    if (store.isConnected) return setIsSearching(true)
    navigation.navigate('NavigateablePopupCenter', {
      header: t('ALERT__NEED_CONNECTION_TITLE'),
      infoText: t('ALERT__NEED_CONNECTION_FOR_DUZUDUVER_MESSAGE'),
      primaryButtonText: t('ALERT__OK'),
      cancelable: true,
    })
  }
  return (
    <View style={styles.screen}>
      <CourseHeader course={userLanguage} />
      <ScrollView contentContainerStyle={styles.content}>
        <MonthlyChallenge />
        <View style={styles.section}>
          <ButtonPrimary
            text={t('BUTTON__CHOOSE_FRIEND')}
            buttonPressed={() => navigation.navigate('MatchFriendsList')}
          />
          <ButtonPrimary
            text={t('BUTTON__RANDOM_OPPONENT')}
            buttonPressed={() => void findOpponent().catch((error) => store.logger.logWarning(error))}
          />
        </View>
        <Events title="TITLE__DUZUDUVER_INVITATIONS" none="TICKER__NO_NOTIFICATIONS_INVITATION" events={invitations} />
        <Events title="TITLE__DUZUDUVER_RESULTS" none="TICKER__NO_NOTIFICATIONS_GENERAL" events={results} />
      </ScrollView>
      {isSearching && (
        <SearchingOpponentPopup activeUserLanguage={userLanguage} closePopup={() => setIsSearching(false)} />
      )}
    </View>
  )
}

function MonthlyChallenge() {
  const name = useChallengeName()
  const navigation = useNavigation()
  const { matchCount, place, points } = useChallengeFigures()
  const lines = [
    t('INFO__CHALLENGE_MATCHES_PLAYED', { matchCount }),
    t('INFO__CHALLENGE_RANK', { rank: place }),
    t('INFO__CHALLENGE_POINTS', { points }),
  ]
  return (
    <View style={styles.section}>
      <HeadingSmall text={name} />
      <View style={styles.card}>
        <Pressable role="button" onPress={() => navigation.navigate('ChallengeOverview')} style={styles.challenge}>
          <Image source={AppConfig.MASCOT_MAP.duzuDuverOverview} resizeMode="contain" style={styles.picture} />
          <RegularText text={t('TEXT__TWENTY_BEST_MATCHES')} style={styles.best} />
          <Icon name="angle-right" size={20} color={StyleConstants.COLORS.DARK_GREY_2} />
        </Pressable>
        {lines.map((line) => (
          <RegularText key={line} text={line} />
        ))}
        <Countdown />
      </View>
    </View>
  )
}

function Events({ title, none, events }: { title: TextKey; none: TextKey; events: EventModel[] }) {
  const isLoading = useSelector((state: AppState) => state.ticker.loading)
  return (
    <View style={styles.section}>
      <HeadingSmall text={t(title)} />
      {isLoading ? (
        <Animation loop source={AppConfig.MASCOT_MAP.loadingAnimation} style={styles.loading} />
      ) : (
        events.length === 0 && <RegularText text={t(none)} />
      )}
      {!isLoading && events.map((event) => <TickerEvent key={keyOfEvent(event)} event={event} />)}
    </View>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, HORIZONTAL_PADDING, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.WHITE },
  content: { padding: HORIZONTAL_PADDING, gap: PADDING_SMALL },
  section: { gap: PADDING_SMALL, marginBottom: PADDING_MEDIUM },
  card: {
    gap: PADDING_SMALL,
    padding: PADDING_MEDIUM,
    borderRadius: BORDER_RADIUS_LARGE,
    backgroundColor: COLORS.LIGHT_GREY_1,
  },
  challenge: { flexDirection: 'row', alignItems: 'center', gap: PADDING_MEDIUM },
  picture: { width: 112, height: 88 },
  best: { flex: 1 },
  loading: { width: 150, height: 100, alignSelf: 'center' },
})

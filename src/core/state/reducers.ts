import { daysLeftOn } from '#/basics/daysLeftOn'
import type { ChallengeRecord, Challenges, UserChallenges } from '../records/challenges'
import { EventModel } from '../records/EventModel'
import type { ChallengeGame, LeaguePlayer } from '../records/monthlyChallenge'
import { SettingsModel } from '../records/SettingsModel'
import { StatisticsModel } from '../records/StatisticsModel'
import type { UserLanguageModel } from '../records/UserLanguageModel'
import { UserModel } from '../records/UserModel'
import type { ActionOf, ActionType, ActiveCourse, AppAction, TickerLists } from './actions'

type Changes<Slice> = {
  [Type in ActionType]?: (action: ActionOf<Type>, slice: Slice) => Partial<Slice> | undefined
}

/** An action changes the fields that its entry returns; without a change, the slice stays the same object. */
const reducerOf =
  <Slice extends object>(initial: Slice, changes: Changes<Slice>) =>
  (slice: Slice | undefined = initial, action: AppAction): Slice => {
    const change = changes[action.type] as ((action: AppAction, slice: Slice) => Partial<Slice> | undefined) | undefined
    const fields = change?.(action, slice) ?? {}
    const isNews = Object.entries(fields).some(([name, value]) => slice[name as keyof Slice] !== value)
    return isNews ? { ...slice, ...fields } : slice
  }

interface UserCourses {
  loadingCourses: boolean
  userCourses: UserLanguageModel[]
  activeUserCourse?: ActiveCourse | null
}

export const userCoursesReducer = reducerOf<UserCourses>(
  { loadingCourses: true, userCourses: [] },
  {
    SET_LOADING_COURSES_ASYNC: ({ loadingCourses }) => ({ loadingCourses }),
    SET_USER_COURSES_ASYNC: ({ userCourses }) => ({ userCourses: userCourses || [] }),
    SET_ACTIVE_USER_COURSE_ASYNC: ({ activeUserCourse }) => ({ activeUserCourse }),
  },
)

export const userReducer = reducerOf(
  {
    user: UserModel.createDummyUser(),
    userStatistics: StatisticsModel.createDefaultStatistics(),
    userSettings: SettingsModel.createDefaultSettings(),
    trainingReminder: false,
    matchReminder: false,
  },
  {
    SET_USER_ASYNC: ({ user }) => ({ user: user ? UserModel.getByValue(user) : UserModel.createDummyUser() }),
    SET_USER_SETTINGS_ASYNC: ({ userSettings }) => ({
      userSettings: userSettings || SettingsModel.createDefaultSettings(),
    }),
    SET_USER_STATISTICS_ASYNC: ({ userStatistics }) => ({
      userStatistics: userStatistics || StatisticsModel.createDefaultStatistics(),
    }),
    SET_USER_REMINDER_ASYNC: ({ trainingReminder }) => ({ trainingReminder: Boolean(trainingReminder) }),
    SET_USER_MATCH_REMINDER_ASYNC: ({ matchReminder }) => ({ matchReminder: Boolean(matchReminder) }),
  },
)

const noEvents: TickerLists = {
  sponsorEvents: [],
  generalEvents: [],
  matchInvitationEvents: [],
  matchResultEvents: [],
  generalNotifications: [],
  sponsorNotifications: [],
}
const listNames = Object.keys(noEvents) as (keyof TickerLists)[]

/** Makes a new list for each one that the action has. */
const changeLists = (action: Partial<TickerLists>, change: (name: keyof TickerLists) => EventModel[]) =>
  Object.fromEntries(listNames.filter((name) => action[name]).map((name) => [name, change(name)]))

const contentOf = (event: EventModel) => JSON.stringify(EventModel.serializeForFirebase(event))

/** Keeps the objects of unchanged events, and an unchanged list: components start afresh for a new object. */
function keepSame(formerEvents: EventModel[], events: EventModel[] = []): EventModel[] {
  const formerByContent = new Map(formerEvents.map((event) => [contentOf(event), event]))
  const mergedEvents = events.map((event) => formerByContent.get(contentOf(event)) ?? event)
  const isSame =
    mergedEvents.length === formerEvents.length && mergedEvents.every((event, index) => event === formerEvents[index])
  return isSame ? formerEvents : mergedEvents
}

export const tickerReducer = reducerOf(
  { loading: true, ...noEvents },
  {
    SET_TICKER_LOADING_ASYNC: ({ loading }) => ({ loading: Boolean(loading) }),
    SET_TICKER_EVENTS_ASYNC: (action, slice) => changeLists(action, (name) => keepSame(slice[name], action[name])),
    PREPEND_TICKER_EVENTS_ASYNC: (action, slice) =>
      changeLists(action, (name) => [...(action[name] ?? []), ...slice[name]]),
    CLEAR_NOTIFICATIONS({ category }) {
      if (category === 'GENERAL') return { generalNotifications: [] }
      if (category === 'SPONSOR') return { sponsorNotifications: [] }
    },
    // They belong to the former user.
    REMOVE_TICKER_EVENT_HANDLER: () => noEvents,
  },
)

const alone = { place: 1, score: 0, participants: 1 }
const noChallenge = { matches: [] as ChallengeGame[], standingsOverview: alone, standings: [] as LeaguePlayer[] }

export const challengeReducer = reducerOf(
  { loading: true, ...noChallenge, ...daysLeftOn(new Date()) },
  {
    SET_CHALLENGE_DATA_LOADING_ASYNC: ({ loading }) => ({ loading: Boolean(loading) }),
    SET_CHALLENGE_DATA_MATCHES_ASYNC: ({ matches }) => ({ matches: matches || [] }),
    SET_CHALLENGE_DATA_STANDINGS_ASYNC: ({ standingsOverview, standings }) => ({
      standingsOverview: standingsOverview || alone,
      standings: standings || [],
    }),
    // More days left than before mean a new month: matches and places of the last one don't count any more.
    SET_CHALLENGE_DATA_DAYS_LEFT_ASYNC: ({ daysLeft, daysInMonth }, slice) => ({
      ...(daysLeft > slice.daysLeft && noChallenge),
      daysLeft,
      daysInMonth,
    }),
    // The former user's place and points.
    REMOVE_TICKER_EVENT_HANDLER: () => noChallenge,
  },
)

export const challengeV2Reducer = reducerOf(
  {
    userChallenges: {} as UserChallenges,
    allChallenges: {} as Challenges,
    activeChallengeId: '',
    activeChallenge: {} as ChallengeRecord,
    loading: false,
  },
  {
    SET_CHALLENGE_V2_DATA_LOADING_ASYNC: ({ loading }) => ({ loading: Boolean(loading) }),
    SET_CHALLENGE_V2_DATA_ASYNC: ({ userChallenges, allChallenges }) => ({ userChallenges, allChallenges }),
    SET_CHALLENGE_V2_USER_CHALLENGES_ASYNC: ({ userChallenges }) => ({ userChallenges }),
    SET_CHALLENGE_V2_ACTIVE_CHALLENGE_ID_ASYNC: ({ activeChallengeId }) => ({ activeChallengeId }),
    SET_CHALLENGE_V2_ACTIVE_CHALLENGE_ASYNC: ({ activeChallenge }) => ({ activeChallenge }),
  },
)

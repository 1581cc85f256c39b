import type { EventModel } from '../records/EventModel'
import type { SettingsModel } from '../records/SettingsModel'
import type { StatisticsModel } from '../records/StatisticsModel'
import type { TargetLanguageModel } from '../records/TargetLanguageModel'
import type { UserLanguageModel } from '../records/UserLanguageModel'
import type { UserModel } from '../records/UserModel'

export interface ActiveCourse {
  userLanguage: UserLanguageModel
  targetLanguage: TargetLanguageModel
}

/** What the feed holds: events to list, and events that nobody has seen yet. */
export interface TickerLists {
  sponsorEvents: EventModel[]
  generalEvents: EventModel[]
  matchInvitationEvents: EventModel[]
  matchResultEvents: EventModel[]
  generalNotifications: EventModel[]
  sponsorNotifications: EventModel[]
}

export interface StandingsOverview {
  place: number
  score: number
  participants: number
}

/** Records of challenges are kept as the cloud sends them. */
export type CloudRecord = Record<string, unknown>
type CloudRecords = Record<string, CloudRecord>

/** Every action with what it carries. Those with SET, PREPEND and CLEAR change the state; tasks answer the others. */
interface Payloads {
  /** What is loaded in the background takes nobody away from where they are. */
  LOAD_USER_COURSES: { user: UserModel; inBackground?: boolean }
  SET_LOADING_COURSES_ASYNC: { loadingCourses: boolean }
  SET_USER_COURSES_ASYNC: { userCourses?: UserLanguageModel[] }
  SET_ACTIVE_USER_COURSE: { userLanguage: UserLanguageModel }
  SET_ACTIVE_USER_COURSE_ASYNC: { activeUserCourse: ActiveCourse | null }

  LOAD_USER_SETTINGS: { user: UserModel }
  LOAD_USER_STATISTICS: { user: UserModel }
  LOAD_USER_REMINDER: { user: UserModel }
  LOAD_USER_MATCH_REMINDER: { user: UserModel }
  SET_USER_ASYNC: { user?: UserModel }
  SET_USER_SETTINGS_ASYNC: { userSettings?: SettingsModel }
  SET_USER_STATISTICS_ASYNC: { userStatistics?: StatisticsModel }
  SET_USER_REMINDER_ASYNC: { trainingReminder?: boolean }
  SET_USER_MATCH_REMINDER_ASYNC: { matchReminder?: boolean }

  INIT_TICKER_EVENT_HANDLER: { user: UserModel }
  REMOVE_TICKER_EVENT_HANDLER: object
  SET_TICKER_LOADING_ASYNC: { loading?: boolean }
  SET_TICKER_EVENTS_ASYNC: Partial<TickerLists>
  PREPEND_TICKER_EVENTS_ASYNC: Partial<TickerLists>
  ADD_MATCH_INVITATION_TICKER_EVENT: { event: EventModel; user: UserModel }
  DELETE_MATCH_INVITATION_TICKER_EVENT: { event: EventModel }
  UPDATE_EVENTS: { user: UserModel }
  CLEAR_NOTIFICATIONS: { category: string }
  CONVERT_USER_MATCHES_TO_EVENTS: { user: UserModel }

  LOAD_CHALLENGE_DATA: { user: UserModel; challengeKey: string }
  SET_CHALLENGE_DATA_LOADING_ASYNC: { loading?: boolean }
  SET_CHALLENGE_DATA_MATCHES_ASYNC: { matches?: CloudRecord[] }
  SET_CHALLENGE_DATA_STANDINGS_ASYNC: { standingsOverview?: StandingsOverview; standings?: CloudRecord[] }
  SET_CHALLENGE_DATA_DAYS_LEFT_ASYNC: { daysLeft: number; daysInMonth: number }

  LOAD_CHALLENGES_DATA: { user: UserModel; reloadAllChallenges: boolean }
  SET_ACTIVE_CHALLENGE: { user: UserModel; activeChallengeId: string }
  SET_CHALLENGE_V2_DATA_LOADING_ASYNC: { loading?: boolean }
  SET_CHALLENGE_V2_DATA_ASYNC: { userChallenges: CloudRecords; allChallenges: CloudRecords }
  SET_CHALLENGE_V2_USER_CHALLENGES_ASYNC: { userChallenges: CloudRecords }
  SET_CHALLENGE_V2_ACTIVE_CHALLENGE_ID_ASYNC: { activeChallengeId: string }
  SET_CHALLENGE_V2_ACTIVE_CHALLENGE_ASYNC: { activeChallenge: CloudRecord }
}

export type ActionType = keyof Payloads
export type ActionOf<Type extends ActionType> = { type: Type } & Payloads[Type]
export type AppAction = { [Type in ActionType]: ActionOf<Type> }[ActionType]

export const ActionTypes: { readonly [Type in ActionType]: Type } = {
  LOAD_USER_COURSES: 'LOAD_USER_COURSES',
  SET_LOADING_COURSES_ASYNC: 'SET_LOADING_COURSES_ASYNC',
  SET_USER_COURSES_ASYNC: 'SET_USER_COURSES_ASYNC',
  SET_ACTIVE_USER_COURSE: 'SET_ACTIVE_USER_COURSE',
  SET_ACTIVE_USER_COURSE_ASYNC: 'SET_ACTIVE_USER_COURSE_ASYNC',
  LOAD_USER_SETTINGS: 'LOAD_USER_SETTINGS',
  LOAD_USER_STATISTICS: 'LOAD_USER_STATISTICS',
  LOAD_USER_REMINDER: 'LOAD_USER_REMINDER',
  LOAD_USER_MATCH_REMINDER: 'LOAD_USER_MATCH_REMINDER',
  SET_USER_ASYNC: 'SET_USER_ASYNC',
  SET_USER_SETTINGS_ASYNC: 'SET_USER_SETTINGS_ASYNC',
  SET_USER_STATISTICS_ASYNC: 'SET_USER_STATISTICS_ASYNC',
  SET_USER_REMINDER_ASYNC: 'SET_USER_REMINDER_ASYNC',
  SET_USER_MATCH_REMINDER_ASYNC: 'SET_USER_MATCH_REMINDER_ASYNC',
  INIT_TICKER_EVENT_HANDLER: 'INIT_TICKER_EVENT_HANDLER',
  REMOVE_TICKER_EVENT_HANDLER: 'REMOVE_TICKER_EVENT_HANDLER',
  SET_TICKER_LOADING_ASYNC: 'SET_TICKER_LOADING_ASYNC',
  SET_TICKER_EVENTS_ASYNC: 'SET_TICKER_EVENTS_ASYNC',
  PREPEND_TICKER_EVENTS_ASYNC: 'PREPEND_TICKER_EVENTS_ASYNC',
  ADD_MATCH_INVITATION_TICKER_EVENT: 'ADD_MATCH_INVITATION_TICKER_EVENT',
  DELETE_MATCH_INVITATION_TICKER_EVENT: 'DELETE_MATCH_INVITATION_TICKER_EVENT',
  UPDATE_EVENTS: 'UPDATE_EVENTS',
  CLEAR_NOTIFICATIONS: 'CLEAR_NOTIFICATIONS',
  CONVERT_USER_MATCHES_TO_EVENTS: 'CONVERT_USER_MATCHES_TO_EVENTS',
  LOAD_CHALLENGE_DATA: 'LOAD_CHALLENGE_DATA',
  SET_CHALLENGE_DATA_LOADING_ASYNC: 'SET_CHALLENGE_DATA_LOADING_ASYNC',
  SET_CHALLENGE_DATA_MATCHES_ASYNC: 'SET_CHALLENGE_DATA_MATCHES_ASYNC',
  SET_CHALLENGE_DATA_STANDINGS_ASYNC: 'SET_CHALLENGE_DATA_STANDINGS_ASYNC',
  SET_CHALLENGE_DATA_DAYS_LEFT_ASYNC: 'SET_CHALLENGE_DATA_DAYS_LEFT_ASYNC',
  LOAD_CHALLENGES_DATA: 'LOAD_CHALLENGES_DATA',
  SET_ACTIVE_CHALLENGE: 'SET_ACTIVE_CHALLENGE',
  SET_CHALLENGE_V2_DATA_LOADING_ASYNC: 'SET_CHALLENGE_V2_DATA_LOADING_ASYNC',
  SET_CHALLENGE_V2_DATA_ASYNC: 'SET_CHALLENGE_V2_DATA_ASYNC',
  SET_CHALLENGE_V2_USER_CHALLENGES_ASYNC: 'SET_CHALLENGE_V2_USER_CHALLENGES_ASYNC',
  SET_CHALLENGE_V2_ACTIVE_CHALLENGE_ID_ASYNC: 'SET_CHALLENGE_V2_ACTIVE_CHALLENGE_ID_ASYNC',
  SET_CHALLENGE_V2_ACTIVE_CHALLENGE_ASYNC: 'SET_CHALLENGE_V2_ACTIVE_CHALLENGE_ASYNC',
}

export const loadUserCourses = (user: UserModel, inBackground = false) => ({
  type: ActionTypes.LOAD_USER_COURSES,
  user,
  inBackground,
})
export const setActiveUserCourse = (userLanguage: UserLanguageModel) => ({
  type: ActionTypes.SET_ACTIVE_USER_COURSE,
  userLanguage,
})

export const loadUserSettings = (user: UserModel) => ({ type: ActionTypes.LOAD_USER_SETTINGS, user })
export const loadUserStatistics = (user: UserModel) => ({ type: ActionTypes.LOAD_USER_STATISTICS, user })
export const loadUserReminder = (user: UserModel) => ({ type: ActionTypes.LOAD_USER_REMINDER, user })
export const loadUserMatchReminder = (user: UserModel) => ({ type: ActionTypes.LOAD_USER_MATCH_REMINDER, user })
export const UserActions = { loadUserSettings, loadUserStatistics, loadUserReminder, loadUserMatchReminder }

export const TickerActions = {
  initTickerEventsHandler: (user: UserModel) => ({ type: ActionTypes.INIT_TICKER_EVENT_HANDLER, user }),
  removeTickerEventsHandler: () => ({ type: ActionTypes.REMOVE_TICKER_EVENT_HANDLER }),
  updateEvents: (user: UserModel) => ({ type: ActionTypes.UPDATE_EVENTS, user }),
  convertUserMatchesToEvents: (user: UserModel) => ({ type: ActionTypes.CONVERT_USER_MATCHES_TO_EVENTS, user }),
  addMatchInvitationEvent: (event: EventModel, user: UserModel) => ({
    type: ActionTypes.ADD_MATCH_INVITATION_TICKER_EVENT,
    event,
    user,
  }),
  /** For whoever follows the actions: nothing in the app answers it. */
  deleteMatchInvitationEvent: (event: EventModel) => ({
    type: ActionTypes.DELETE_MATCH_INVITATION_TICKER_EVENT,
    event,
  }),
  clearNotifications: (category: 'GENERAL' | 'SPONSOR') => ({ type: ActionTypes.CLEAR_NOTIFICATIONS, category }),
}

export const loadChallengeData = (user: UserModel, challengeKey: string) => ({
  type: ActionTypes.LOAD_CHALLENGE_DATA,
  user,
  challengeKey,
})

export const loadChallengesData = (user: UserModel, reloadAllChallenges: boolean) => ({
  type: ActionTypes.LOAD_CHALLENGES_DATA,
  user,
  reloadAllChallenges,
})
export const setActiveChallenge = (user: UserModel, activeChallengeId: string) => ({
  type: ActionTypes.SET_ACTIVE_CHALLENGE,
  user,
  activeChallengeId,
})

import type { ChallengeRecord, Challenges, UserChallenges } from '../records/challenges'
import type { EventModel } from '../records/EventModel'
import type { ChallengeGame, LeaguePlayer } from '../records/monthlyChallenge'
import type { SettingsModel } from '../records/SettingsModel'
import type { StatisticsModel } from '../records/StatisticsModel'
import type { TargetLanguageModel } from '../records/TargetLanguageModel'
import type { UserLanguageModel } from '../records/UserLanguageModel'
import type { UserModel } from '../records/UserModel'

export interface ActiveCourse {
  userLanguage: UserLanguageModel
  targetLanguage: TargetLanguageModel
}

/** What the feed holds: events to list, and unread events. */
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

/**
 * Every action with what it carries. Those that end in ASYNC change the state, and so do CLEAR_NOTIFICATIONS and
 * REMOVE_TICKER_EVENT_HANDLER; tasks answer the others, all but DELETE_MATCH_INVITATION_TICKER_EVENT. What screens ask for
 * has a creator below; other actions are written where they are dispatched.
 */
interface Payloads {
  /** With `inBackground`, the screens show no loading state. */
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
  SET_CHALLENGE_DATA_MATCHES_ASYNC: { matches?: ChallengeGame[] }
  SET_CHALLENGE_DATA_STANDINGS_ASYNC: { standingsOverview?: StandingsOverview; standings?: LeaguePlayer[] }
  SET_CHALLENGE_DATA_DAYS_LEFT_ASYNC: { daysLeft: number; daysInMonth: number }

  LOAD_CHALLENGES_DATA: { user: UserModel; reloadAllChallenges: boolean }
  SET_ACTIVE_CHALLENGE: { user: UserModel; activeChallengeId: string }
  SET_CHALLENGE_V2_DATA_LOADING_ASYNC: { loading?: boolean }
  SET_CHALLENGE_V2_DATA_ASYNC: { userChallenges: UserChallenges; allChallenges: Challenges }
  SET_CHALLENGE_V2_USER_CHALLENGES_ASYNC: { userChallenges: UserChallenges }
  SET_CHALLENGE_V2_ACTIVE_CHALLENGE_ID_ASYNC: { activeChallengeId: string }
  SET_CHALLENGE_V2_ACTIVE_CHALLENGE_ASYNC: { activeChallenge: ChallengeRecord }
}

export type ActionType = keyof Payloads
export type ActionOf<Type extends ActionType> = { type: Type } & Payloads[Type]
export type AppAction = { [Type in ActionType]: ActionOf<Type> }[ActionType]

export const loadUserCourses = (user: UserModel, inBackground = false) =>
  ({ type: 'LOAD_USER_COURSES', user, inBackground }) satisfies AppAction
export const setActiveUserCourse = (userLanguage: UserLanguageModel) =>
  ({ type: 'SET_ACTIVE_USER_COURSE', userLanguage }) satisfies AppAction

export const loadUserSettings = (user: UserModel) => ({ type: 'LOAD_USER_SETTINGS', user }) satisfies AppAction
export const loadUserStatistics = (user: UserModel) => ({ type: 'LOAD_USER_STATISTICS', user }) satisfies AppAction
export const loadUserReminder = (user: UserModel) => ({ type: 'LOAD_USER_REMINDER', user }) satisfies AppAction
export const loadUserMatchReminder = (user: UserModel) =>
  ({ type: 'LOAD_USER_MATCH_REMINDER', user }) satisfies AppAction

export const initTickerEventsHandler = (user: UserModel) =>
  ({ type: 'INIT_TICKER_EVENT_HANDLER', user }) satisfies AppAction
export const removeTickerEventsHandler = () => ({ type: 'REMOVE_TICKER_EVENT_HANDLER' }) satisfies AppAction
export const updateEvents = (user: UserModel) => ({ type: 'UPDATE_EVENTS', user }) satisfies AppAction
export const convertUserMatchesToEvents = (user: UserModel) =>
  ({ type: 'CONVERT_USER_MATCHES_TO_EVENTS', user }) satisfies AppAction
export const addMatchInvitationEvent = (event: EventModel, user: UserModel) =>
  ({ type: 'ADD_MATCH_INVITATION_TICKER_EVENT', event, user }) satisfies AppAction
/** No reducer or task answers it. */
export const deleteMatchInvitationEvent = (event: EventModel) =>
  ({ type: 'DELETE_MATCH_INVITATION_TICKER_EVENT', event }) satisfies AppAction
export const clearNotifications = (category: 'GENERAL' | 'SPONSOR') =>
  ({ type: 'CLEAR_NOTIFICATIONS', category }) satisfies AppAction

export const loadChallengeData = (user: UserModel, challengeKey: string) =>
  ({ type: 'LOAD_CHALLENGE_DATA', user, challengeKey }) satisfies AppAction
export const loadChallengesData = (user: UserModel, reloadAllChallenges: boolean) =>
  ({ type: 'LOAD_CHALLENGES_DATA', user, reloadAllChallenges }) satisfies AppAction
export const setActiveChallenge = (user: UserModel, activeChallengeId: string) =>
  ({ type: 'SET_ACTIVE_CHALLENGE', user, activeChallengeId }) satisfies AppAction

export const UserActions = { loadUserSettings, loadUserStatistics, loadUserReminder, loadUserMatchReminder }
export const TickerActions = {
  initTickerEventsHandler,
  removeTickerEventsHandler,
  updateEvents,
  convertUserMatchesToEvents,
  addMatchInvitationEvent,
  deleteMatchInvitationEvent,
  clearNotifications,
}

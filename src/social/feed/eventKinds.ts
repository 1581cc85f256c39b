import { AppConfig } from '#/core/AppConfig'
import { GameConstants } from '#/core/GameConstants'
import { EventModel, type EventName, type EventOption } from '#/core/records/EventModel'
import type { UserModel } from '#/core/records/UserModel'
import { type TextKey, t } from '#/texts/texts'
import { milestoneText } from './milestoneText'

const { LOST, WON, TIE } = GameConstants.RESULTS
const { FRIEND_REQUEST, MATCH } = EventModel.MODES

/** The key of the text for events that can't be shown. Their cards have no buttons. */
export const UNTOLD = 'DEFAULT'

export type Telling = TextKey | ((event: EventModel, user: UserModel) => string)
export type PushTexts = readonly [title: TextKey, text: TextKey]

/** By the mode of an event's first option. */
export type ByMode<Value> = Readonly<Record<string, Value>>

/** What the feed knows of a kind of event. Which list shows it stands beside its number, in `EventModel`. */
export interface EventKind {
  /** The words of its card. A mode without any has the text "DEFAULT". */
  text: Telling | ByMode<Telling>
  /** The words of the push that tells another user of it; null if there never is one. */
  push: ByMode<PushTexts> | null
  /** The small picture on its card; `eventPictures.ts` finds them. */
  picture: 'own' | 'app' | 'sponsor' | 'friend' | 'match'
}

/** The text of a key, with the event's values in its numbered places. */
export function getEventText(event: EventModel, key: TextKey, locale?: string): string {
  const values = Object.fromEntries(event.getEventValues().map((value, index) => [index, value]))
  return t(key, { ...values, forkName: AppConfig.FORK_NAME }, locale)
}

/** The user's result by the scores of the event; `NOT_STARTED` without any. */
function resultByScores(event: EventModel): number {
  const result = event.getInsideTriggerValues()[0]?.value
  if (!result) return GameConstants.RESULTS.NOT_STARTED
  const [home, guest] = [Number(result.homeScore), Number(result.guestScore)]
  const isGuest = result.homeUserId === result.opponentId
  const lead = isGuest ? guest - home : home - guest
  if (lead === 0) return TIE
  return lead > 0 ? WON : LOST
}

/** The user's result of a finished match. The scores are a fallback: equal ones can have a winner. */
export const didUserWin = (event: EventModel): number =>
  Number(event.getOutsideTriggerValues()[0]?.value?.userResult) || resultByScores(event)

const firstValue = (event: EventModel) => event.getEventValues()[0]
export const optionOf = (event: EventModel): EventOption | undefined => event.getEventOptions()[0]

const isTold = (value?: string | number) => !!value && value !== '0'

/** Mode "2" tells rank and points if there are both. `places` are their indexes in the values. */
const leagueFinished = (plain: TextKey, withData: TextKey, ...places: number[]) => ({
  1: plain,
  2: (event: EventModel) =>
    getEventText(event, places.every((place) => isTold(event.getEventValues()[place])) ? withData : plain),
})

function matchResult(event: EventModel) {
  const keys: Record<number, TextKey> = { [WON]: 'EVENTTEXT__LIVE_MATCH_WON', [LOST]: 'EVENTTEXT__LIVE_MATCH_LOST' }
  const opponentName = String(event.getOutsideTriggerValues()[0]?.value?.userName ?? '')
  return t(keys[didUserWin(event)] ?? 'EVENTTEXT__LIVE_MATCH_DRAW', { opponentName })
}

const OLD_MATCH: TextKey = 'EVENTTEXT__LIVE_MATCH_OLD'
const oldMatchModes = Object.fromEntries(Array.from({ length: 10 }, (_, index) => [index + 1, OLD_MATCH]))

const registrationTexts: Record<string, TextKey> = {
  1: 'EVENTTEXT__REGISTRATION_FRIEND',
  2: 'EVENTTEXT__REGISTRATION_MATCH',
  3: 'EVENTTEXT__REGISTRATION_CLUB',
}

const friendRequestAccepted = (event: EventModel) =>
  getEventText(
    event,
    event.getEventOptions()[1]?.matchInvite
      ? 'EVENTTEXT__RECEIVED_FRIEND_AND_MATCH_REQUEST_ACCEPTED_SHORT'
      : 'EVENTTEXT__RECEIVED_FRIEND_REQUEST_ACCEPTED_SHORT',
  )

const matchDeclined = (event: EventModel) =>
  getEventText(
    event,
    optionOf(event)?.decline === 'self'
      ? 'V2_EVENTTEXT__LIVE_MATCH_DECLINED_SELF'
      : 'V2_EVENTTEXT__LIVE_MATCH_DECLINED',
  )

const registered = (event: EventModel, user: UserModel) =>
  getEventText(
    event,
    user.getFirebaseId()
      ? 'EVENTTEXT__REGISTERED'
      : (registrationTexts[String(optionOf(event)?.id)] ?? 'EVENTTEXT__REGISTER'),
  )

/** Every kind of event. */
const eventKinds: Readonly<Record<EventName, EventKind>> = {
  OPTIN_MAIL_SENT: { text: 'OPTIN_INFO_TICKER_MESSAGE', push: null, picture: 'own' },
  WELCOME_NEW_USER: { text: 'WELCOME_NEW_USER_MESSAGE', push: null, picture: 'app' },
  PLACE_IN_CHALLENGE: {
    text: {
      1: 'EVENTTEXT__FIRST_PLACE_IN_CHALLENGE',
      2: 'EVENTTEXT__SECOND_PLACE_IN_CHALLENGE',
      3: 'EVENTTEXT__THIRD_PLACE_IN_CHALLENGE',
      4: (event) => t('EVENTTEXT__SOME_PLACE_IN_CHALLENGE', { place: firstValue(event) ?? '' }),
    },
    push: null,
    picture: 'own',
  },
  TICKER_MESSAGE: { text: (event) => String(firstValue(event) || UNTOLD), push: null, picture: 'sponsor' },
  MILESTONE_REACHED: {
    text: (event) => (optionOf(event) ? milestoneText(event) : UNTOLD),
    push: null,
    picture: 'sponsor',
  },
  LIVE_MATCH: {
    text: {
      ...oldMatchModes,
      11: 'EVENTTEXT__LIVE_MATCH_INVITE',
      12: 'EVENTTEXT__LIVE_MATCH_INVITED',
      [MATCH.READY]: 'V2_EVENTTEXT__LIVE_MATCH_READY',
      14: 'EVENTTEXT__LIVE_MATCH_STARTED',
      15: 'V2_EVENTTEXT__LIVE_MATCH_FINISHED',
      [MATCH.RESULT]: matchResult,
      [MATCH.CALLED_OFF]: matchDeclined,
      [MATCH.INVITATION]: (event) =>
        t('EVENTTEXT__LIVE_MATCH_INVITATION', { friendName: firstValue(event) || 'Your friend' }),
    },
    push: {
      [MATCH.INVITED]: ['EVENTTEXT__LIVE_MATCH_INVITED_TITLE', 'EVENTTEXT__LIVE_MATCH_INVITED'],
      5: ['EVENTTEXT__LIVE_MATCH_COMPLETED_TITLE', 'NOTIFICATION__LIVE_MATCH_COMPLETED_RESULT_MESSAGE'],
      7: ['EVENTTEXT__MATCH_INVITATION_ACCEPTED_TITLE', 'EVENTTEXT__MATCH_INVITATION_ACCEPTED'],
      10: ['EVENTTEXT__LIVE_MATCH_COMPLETED_FINISHED_TITLE', 'EVENTTEXT__LIVE_MATCH_COMPLETED_FINISHED'],
      [MATCH.CALLED_OFF]: ['MATCH_MESSAGE__DECLINED_TITLE', 'V2_EVENTTEXT__LIVE_MATCH_DECLINED'],
    },
    picture: 'match',
  },
  FRIEND_REQUEST_SENT: {
    text: {
      [FRIEND_REQUEST.OPEN]: 'EVENTTEXT__FRIEND_REQUEST_SENT',
      [FRIEND_REQUEST.ACCEPTED]: 'EVENTTEXT__SENT_FRIEND_REQUEST_ACCEPTED_SHORT',
      [FRIEND_REQUEST.LINK_SENT]: 'EVENTTEXT__FRIEND_REQUEST_SENT_LINK',
    },
    push: {
      [FRIEND_REQUEST.ACCEPTED]: [
        'NOTIFICATION_TITLE__FRIEND_REQUEST_ACCEPTED',
        'NOTIFICATION_TEXT__FRIEND_REQUEST_ACCEPTED',
      ],
    },
    picture: 'friend',
  },
  FRIEND_REQUEST_RECEIVED: {
    text: {
      [FRIEND_REQUEST.OPEN]: 'EVENTTEXT__FRIEND_REQUEST_RECEIVED',
      [FRIEND_REQUEST.ACCEPTED]: friendRequestAccepted,
    },
    push: {
      [FRIEND_REQUEST.OPEN]: ['EVENTTEXT__FRIEND_REQUEST_RECEIVED_TITLE', 'EVENTTEXT__FRIEND_REQUEST_RECEIVED'],
    },
    picture: 'friend',
  },
  IOS_NOTIFICATION: {
    text: { 1: 'EVENTTEXT__ACCEPT_NOTIFICATIONS', 2: 'EVENTTEXT__ACCEPTED_NOTIFICATIONS' },
    push: null,
    picture: 'own',
  },
  FIRST_TRAINING: { text: 'EVENTTEXT__START_FIRST_TRAINING_OF_COURSE', push: null, picture: 'own' },
  MOTHER_LANGUAGE: { text: 'EVENTTEXT__MOTHER_LANGUAGE', push: null, picture: 'own' },
  CHOOSE_COURSE: { text: 'EVENTTEXT__CHOOSE_COURSE', push: null, picture: 'own' },
  REGISTERED: { text: registered, push: null, picture: 'own' },
  TRAINING: { text: 'EVENTTEXT__TRAINING', push: null, picture: 'own' },
  STICKER: { text: 'EVENTTEXT__STICKER', push: null, picture: 'own' },
  CHALLENGE: { text: 'EVENTTEXT__CHALLENGE', push: null, picture: 'own' },
  OLD_USER_WELCOME: { text: 'EVENTTEXT__WELCOME_OLD_USER', push: null, picture: 'own' },
  BOT_MATCH: {
    text: {
      1: 'EVENTTEXT__BOT_MATCH_STARTED',
      2: 'EVENTTEXT__BOT_MATCH_RUNNING',
      3: 'EVENTTEXT__BOT_MATCH_COMPLETED',
    },
    push: null,
    picture: 'own',
  },
  CLUB_JOINED_CHALLENGE: {
    text: { 1: 'EVENTTEXT__CLUB_JOINED_CHALLENGE', 2: 'EVENTTEXT__CLUB_JOINED_CHALLENGE_USER_JOINED' },
    push: {
      1: ['EVENTTEXT__CLUB_JOINED_CHALLENGE_TITLE', 'EVENTTEXT__CLUB_JOINED_CHALLENGE'],
      2: ['EVENTTEXT__CLUB_JOINED_CHALLENGE_USER_JOINED_TITLE', 'EVENTTEXT__CLUB_JOINED_CHALLENGE_USER_JOINED'],
    },
    picture: 'own',
  },
  CLUB: {
    text: {
      1: 'EVENTTEXT__CLUB_INVITE_LINK_SENT',
      2: 'EVENTTEXT__CLUB_JOINED',
      3: 'EVENTTEXT__NEW_CLUB_MEMBER',
      4: 'EVENTTEXT__CLUB_INVITE_RECEIVED',
    },
    push: { 3: ['EVENTTEXT__NEW_CLUB_MEMBER_TITLE', 'EVENTTEXT__NEW_CLUB_MEMBER'] },
    picture: 'own',
  },
  CHALLENGE_LEAGUE_FINISHED: {
    text: leagueFinished(
      'EVENTTEXT__CHALLENGE_LEAGUE_FINISHED_LOCAL',
      'EVENTTEXT__CHALLENGE_LEAGUE_FINISHED_WITH_DATA',
      2,
      3,
    ),
    push: null,
    picture: 'own',
  },
  USER_CHALLENGE_LEAGUE_FINISHED: {
    text: leagueFinished(
      'EVENTTEXT__USER_CHALLENGE_LEAGUE_FINISHED_LOCAL',
      'EVENTTEXT__USER_CHALLENGE_LEAGUE_FINISHED_WITH_DATA',
      1,
      2,
    ),
    push: null,
    picture: 'own',
  },
}

/** Nothing for a kind that this version doesn't know. */
export const kindOf = (event: EventModel): EventKind | undefined => eventKinds[event.getEventName() as EventName]

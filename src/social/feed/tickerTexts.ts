import { AppConfig } from '#/core/AppConfig'
import type { EventTexts } from '#/core/ApplicationServices'
import { GameConstants } from '#/core/GameConstants'
import { EventModel, type EventOption } from '#/core/records/EventModel'
import { calculations, localized, type MilestoneCalculation } from '#/core/records/MilestoneModel'
import type { UserModel } from '#/core/records/UserModel'
import { type TextKey, t } from '#/texts/texts'

const { GENERAL_EVENT_IDS, SPONSOR_EVENT_IDS, EVENT_IDS } = EventModel
const { LOST, WON, TIE } = GameConstants.RESULTS

/** Stands for the text of an event that can't be told. A card shows the text of this key then, and no buttons. */
export const UNTOLD = 'DEFAULT'

export type EventCategory = 'GENERAL' | 'SPONSOR'

/** Whether an event that nobody has seen counts in this list of the feed. */
export const isImportant = (event: EventModel, category: EventCategory): boolean =>
  (category === 'GENERAL' ? GENERAL_EVENT_IDS : SPONSOR_EVENT_IDS).includes(event.getEventId())

/** The text of a key, with the event's values in its numbered places. */
function getEventText(event: EventModel, key: TextKey, locale?: string): string {
  const values = Object.fromEntries(event.getEventValues().map((value, index) => [index, value]))
  return t(key, { ...values, forkName: AppConfig.FORK_NAME }, locale)
}

/** How a match went for the side that isn't the opponent's; nothing without a result. */
export function resultByScores(event: EventModel): number {
  const result = event.getInsideTriggerValues()[0]?.value
  if (!result) return GameConstants.RESULTS.NOT_STARTED
  const [home, guest] = [Number(result.homeScore), Number(result.guestScore)]
  const isGuest = result.homeUserId === result.opponentId
  const lead = isGuest ? guest - home : home - guest
  if (lead === 0) return TIE
  return lead > 0 ? WON : LOST
}

/** The user's own result of a finished match, by the scores when the event doesn't tell it. */
export const didUserWin = (event: EventModel): number =>
  Number(event.getOutsideTriggerValues()[0]?.value?.userResult) || resultByScores(event)

type Telling = TextKey | ((event: EventModel, user: UserModel) => string)

const firstValue = (event: EventModel) => event.getEventValues()[0]
const optionOf = (event: EventModel): EventOption | undefined => event.getEventOptions()[0]

const isTold = (value?: string | number) => !!value && value !== '0'

/** Mode "2" tells place and points, which stand at these positions of the values, when there are both. */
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

/** By the first option's mode. A mode that isn't here has the text "DEFAULT". */
const tellingsByMode: Record<number, Record<string, Telling>> = {
  [EVENT_IDS.BOT_MATCH]: {
    1: 'EVENTTEXT__BOT_MATCH_STARTED',
    2: 'EVENTTEXT__BOT_MATCH_RUNNING',
    3: 'EVENTTEXT__BOT_MATCH_COMPLETED',
  },
  [EVENT_IDS.LIVE_MATCH]: {
    ...oldMatchModes,
    11: 'EVENTTEXT__LIVE_MATCH_INVITE',
    12: 'EVENTTEXT__LIVE_MATCH_INVITED',
    13: 'V2_EVENTTEXT__LIVE_MATCH_READY',
    14: 'EVENTTEXT__LIVE_MATCH_STARTED',
    15: 'V2_EVENTTEXT__LIVE_MATCH_FINISHED',
    16: matchResult,
    20: (event) =>
      getEventText(
        event,
        optionOf(event)?.decline === 'self'
          ? 'V2_EVENTTEXT__LIVE_MATCH_DECLINED_SELF'
          : 'V2_EVENTTEXT__LIVE_MATCH_DECLINED',
      ),
    21: (event) => t('EVENTTEXT__LIVE_MATCH_INVITATION', { friendName: firstValue(event) || 'Your friend' }),
  },
  [EVENT_IDS.CLUB_JOINED_CHALLENGE]: {
    1: 'EVENTTEXT__CLUB_JOINED_CHALLENGE',
    2: 'EVENTTEXT__CLUB_JOINED_CHALLENGE_USER_JOINED',
  },
  [EVENT_IDS.IOS_NOTIFICATION]: {
    1: 'EVENTTEXT__ACCEPT_NOTIFICATIONS',
    2: 'EVENTTEXT__ACCEPTED_NOTIFICATIONS',
  },
  [EVENT_IDS.FRIEND_REQUEST_SENT]: {
    1: 'EVENTTEXT__FRIEND_REQUEST_SENT',
    2: 'EVENTTEXT__SENT_FRIEND_REQUEST_ACCEPTED_SHORT',
    3: 'EVENTTEXT__FRIEND_REQUEST_SENT_LINK',
  },
  [EVENT_IDS.FRIEND_REQUEST_RECEIVED]: {
    1: 'EVENTTEXT__FRIEND_REQUEST_RECEIVED',
    2: (event) =>
      getEventText(
        event,
        event.getEventOptions()[1]?.matchInvite
          ? 'EVENTTEXT__RECEIVED_FRIEND_AND_MATCH_REQUEST_ACCEPTED_SHORT'
          : 'EVENTTEXT__RECEIVED_FRIEND_REQUEST_ACCEPTED_SHORT',
      ),
  },
  [EVENT_IDS.CLUB]: {
    1: 'EVENTTEXT__CLUB_INVITE_LINK_SENT',
    2: 'EVENTTEXT__CLUB_JOINED',
    3: 'EVENTTEXT__NEW_CLUB_MEMBER',
    4: 'EVENTTEXT__CLUB_INVITE_RECEIVED',
  },
  [EVENT_IDS.CHALLENGE_LEAGUE_FINISHED]: leagueFinished(
    'EVENTTEXT__CHALLENGE_LEAGUE_FINISHED_LOCAL',
    'EVENTTEXT__CHALLENGE_LEAGUE_FINISHED_WITH_DATA',
    2,
    3,
  ),
  [EVENT_IDS.USER_CHALLENGE_LEAGUE_FINISHED]: leagueFinished(
    'EVENTTEXT__USER_CHALLENGE_LEAGUE_FINISHED_LOCAL',
    'EVENTTEXT__USER_CHALLENGE_LEAGUE_FINISHED_WITH_DATA',
    1,
    2,
  ),
  [EVENT_IDS.PLACE_IN_CHALLENGE]: {
    1: 'EVENTTEXT__FIRST_PLACE_IN_CHALLENGE',
    2: 'EVENTTEXT__SECOND_PLACE_IN_CHALLENGE',
    3: 'EVENTTEXT__THIRD_PLACE_IN_CHALLENGE',
    4: (event) => t('EVENTTEXT__SOME_PLACE_IN_CHALLENGE', { place: firstValue(event) ?? '' }),
  },
}

const registrationTexts: Record<string, TextKey> = {
  1: 'EVENTTEXT__REGISTRATION_FRIEND',
  2: 'EVENTTEXT__REGISTRATION_MATCH',
  3: 'EVENTTEXT__REGISTRATION_CLUB',
}

/** For kinds that have one text, whatever their mode. */
const tellings: Record<number, Telling> = {
  [EVENT_IDS.FIRST_TRAINING]: 'EVENTTEXT__START_FIRST_TRAINING_OF_COURSE',
  [EVENT_IDS.MOTHER_LANGUAGE]: 'EVENTTEXT__MOTHER_LANGUAGE',
  [EVENT_IDS.CHOOSE_COURSE]: 'EVENTTEXT__CHOOSE_COURSE',
  [EVENT_IDS.REGISTERED]: (event, user) =>
    getEventText(
      event,
      user.getFirebaseId()
        ? 'EVENTTEXT__REGISTERED'
        : (registrationTexts[String(optionOf(event)?.id)] ?? 'EVENTTEXT__REGISTER'),
    ),
  [EVENT_IDS.TRAINING]: 'EVENTTEXT__TRAINING',
  [EVENT_IDS.STICKER]: 'EVENTTEXT__STICKER',
  [EVENT_IDS.CHALLENGE]: 'EVENTTEXT__CHALLENGE',
  [EVENT_IDS.OLD_USER_WELCOME]: 'EVENTTEXT__WELCOME_OLD_USER',
  [EVENT_IDS.OPTIN_MAIL_SENT]: 'OPTIN_INFO_TICKER_MESSAGE',
  [EVENT_IDS.WELCOME_NEW_USER]: 'WELCOME_NEW_USER_MESSAGE',
  [EVENT_IDS.TICKER_MESSAGE]: (event) => String(firstValue(event) || UNTOLD),
  [EVENT_IDS.MILESTONE_REACHED]: (event) => (optionOf(event) ? milestoneText(event) : UNTOLD),
}

/** What the event's card says in the language of the app, with the markers that the card knows; `UNTOLD` if nothing. */
export function resolveEvent(event: EventModel, user: UserModel): string {
  const modes = tellingsByMode[event.getEventId()]
  const option = optionOf(event)
  if (modes && !option) return UNTOLD
  const mode = option?.mode
  const telling = modes
    ? (typeof mode === 'string' && Object.hasOwn(modes, mode) && modes[mode]) || 'DEFAULT'
    : tellings[event.getEventId()]
  if (!telling) return UNTOLD
  return typeof telling === 'string' ? getEventText(event, telling) : telling(event, user)
}

interface Milestone {
  DataText?: string | Record<string, string>
  MilestoneTarget?: Record<string, string | number>
  MilestoneType?: string
  DataCalc?: MilestoneCalculation[]
}
interface Points {
  PointsCourse?: number
  PointsTotal?: number
}

/** Fills the first place of each name. */
function milestoneText(event: EventModel): string {
  const [milestone, points] = event.getEventOptions() as readonly (Milestone & Points)[]
  const { DataText, MilestoneTarget, MilestoneType, DataCalc } = milestone
  let text = localized(DataText)
  const fill = (name: string, value: unknown) => {
    text = text.replace(`\${${name}}`, () => String(value))
  }
  for (const [name, value] of Object.entries(MilestoneTarget ?? {})) fill(name, value)
  if (!points) return text

  const { PointsCourse, PointsTotal } = points
  if (PointsCourse !== undefined) fill('amountReachedCourse', PointsCourse)
  if (PointsTotal !== undefined) fill('amountReachedTotal', PointsTotal)
  const reached: Record<string, number | undefined> = { PointsCourse, PointsTotal }
  const amounts: Record<string, unknown> = {
    targetamount: MilestoneTarget?.amount,
    currentamount: reached[MilestoneType ?? ''] ?? 0,
  }
  const amountOf = (operand: string | number) => Number(amounts[operand] ?? operand) || 0
  for (const { key, type, valone, valtwo } of Array.isArray(DataCalc) ? DataCalc : [])
    fill(key, calculations[type]?.(amountOf(valone), amountOf(valtwo)) ?? 0)
  return text
}

type PushTexts = readonly [title: TextKey, text: TextKey]

/** By the kind of an event and its mode. */
const pushTexts: Record<number, Record<string, PushTexts>> = {
  [EVENT_IDS.LIVE_MATCH]: {
    1: ['EVENTTEXT__LIVE_MATCH_INVITED_TITLE', 'EVENTTEXT__LIVE_MATCH_INVITED'],
    5: ['EVENTTEXT__LIVE_MATCH_COMPLETED_TITLE', 'NOTIFICATION__LIVE_MATCH_COMPLETED_RESULT_MESSAGE'],
    7: ['EVENTTEXT__MATCH_INVITATION_ACCEPTED_TITLE', 'EVENTTEXT__MATCH_INVITATION_ACCEPTED'],
    10: ['EVENTTEXT__LIVE_MATCH_COMPLETED_FINISHED_TITLE', 'EVENTTEXT__LIVE_MATCH_COMPLETED_FINISHED'],
    20: ['MATCH_MESSAGE__DECLINED_TITLE', 'V2_EVENTTEXT__LIVE_MATCH_DECLINED'],
  },
  [EVENT_IDS.CLUB]: { 3: ['EVENTTEXT__NEW_CLUB_MEMBER_TITLE', 'EVENTTEXT__NEW_CLUB_MEMBER'] },
  [EVENT_IDS.CLUB_JOINED_CHALLENGE]: {
    1: ['EVENTTEXT__CLUB_JOINED_CHALLENGE_TITLE', 'EVENTTEXT__CLUB_JOINED_CHALLENGE'],
    2: ['EVENTTEXT__CLUB_JOINED_CHALLENGE_USER_JOINED_TITLE', 'EVENTTEXT__CLUB_JOINED_CHALLENGE_USER_JOINED'],
  },
  [EVENT_IDS.FRIEND_REQUEST_SENT]: {
    2: ['NOTIFICATION_TITLE__FRIEND_REQUEST_ACCEPTED', 'NOTIFICATION_TEXT__FRIEND_REQUEST_ACCEPTED'],
  },
  [EVENT_IDS.FRIEND_REQUEST_RECEIVED]: {
    1: ['EVENTTEXT__FRIEND_REQUEST_RECEIVED_TITLE', 'EVENTTEXT__FRIEND_REQUEST_RECEIVED'],
  },
}

function pushTextsOf(event: EventModel): PushTexts | undefined {
  const mode = optionOf(event)?.mode
  return typeof mode === 'string' ? pushTexts[event.getEventId()]?.[mode] : undefined
}

/** Words the pushes that tell other users of an event. Those without words of their own come in the sender's language. */
export const eventTexts: EventTexts = {
  getEventNotificationTitle(event, locale) {
    const option = optionOf(event) as Milestone | undefined
    if (event.getEventId() === EVENT_IDS.MILESTONE_REACHED && option) return localized(option.DataText)
    const texts = pushTextsOf(event)
    return texts ? getEventText(event, texts[0], locale) : getEventText(event, 'EVENTTEXT__DEFAULT_NOTIFICATION_TITLE')
  },

  getEventNotificationText(event, locale) {
    const key = pushTextsOf(event)?.[1]
    if (key !== 'NOTIFICATION__LIVE_MATCH_COMPLETED_RESULT_MESSAGE')
      return key ? getEventText(event, key, locale) : getEventText(event, 'DEFAULT')
    const result = event.getInsideTriggerValues()[0]?.value ?? {}
    const names = ['homeUser', 'homeScore', 'guestScore', 'guestUser']
    return t(key, Object.fromEntries(names.map((name) => [name, String(result[name] ?? '')])), locale)
  },
}

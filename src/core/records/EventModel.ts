import { defineRecord, field, optional } from '../record'
import { isRecord, shared } from '../untrusted'

const EVENT_IDS = {
  FIRST_TRAINING: 1,
  MOTHER_LANGUAGE: 2,
  CHOOSE_COURSE: 3,
  REGISTERED: 4,
  TRAINING: 5,
  STICKER: 6,
  CHALLENGE: 7,
  BOT_MATCH: 8,
  LIVE_MATCH: 9,
  CLUB_JOINED_CHALLENGE: 10,
  IOS_NOTIFICATION: 11,
  FRIEND_REQUEST_SENT: 12,
  FRIEND_REQUEST_RECEIVED: 13,
  OLD_USER_WELCOME: 14,
  CLUB: 15,
  CHALLENGE_LEAGUE_FINISHED: 16,
  USER_CHALLENGE_LEAGUE_FINISHED: 18,
  TICKER_MESSAGE: 19,
  MILESTONE_REACHED: 21,
  OPTIN_MAIL_SENT: 22,
  WELCOME_NEW_USER: 23,
  PLACE_IN_CHALLENGE: 24,
} as const

export type EventName = keyof typeof EVENT_IDS

/**
 * The list of the feed that shows each kind of event. Of those without one, friend requests pop up, and stand in the
 * general list while they are open; the others belong to earlier versions of the app.
 */
const LISTS: Readonly<Record<EventName, 'GENERAL' | 'SPONSOR' | 'DUZUDUVER' | null>> = {
  OPTIN_MAIL_SENT: 'GENERAL',
  WELCOME_NEW_USER: 'GENERAL',
  PLACE_IN_CHALLENGE: 'GENERAL',
  MILESTONE_REACHED: 'SPONSOR',
  TICKER_MESSAGE: 'SPONSOR',
  LIVE_MATCH: 'DUZUDUVER',
  FRIEND_REQUEST_SENT: null,
  FRIEND_REQUEST_RECEIVED: null,
  FIRST_TRAINING: null,
  MOTHER_LANGUAGE: null,
  CHOOSE_COURSE: null,
  REGISTERED: null,
  TRAINING: null,
  STICKER: null,
  CHALLENGE: null,
  BOT_MATCH: null,
  CLUB_JOINED_CHALLENGE: null,
  IOS_NOTIFICATION: null,
  OLD_USER_WELCOME: null,
  CLUB: null,
  CHALLENGE_LEAGUE_FINISHED: null,
  USER_CHALLENGE_LEAGUE_FINISHED: null,
}

const idsOfList = (list: (typeof LISTS)[EventName]): readonly number[] =>
  (Object.keys(EVENT_IDS) as EventName[]).filter((name) => LISTS[name] === list).map((name) => EVENT_IDS[name])

const TRIGGER_IDS = {
  TRAINING: 1,
  MOTHER_LANGUAGE: 2,
  CHOOSE_COURSE: 3,
  LIVE_MATCH: 4,
  REGISTRATION: 5,
  STICKER: 6,
  CHALLENGE: 7,
  BACK_TO_LIVE_MATCH: 8,
  MATCH_RESULT: 9,
  REMATCH: 10,
  BACK_TO_BOT_MATCH: 11,
  BOTMATCH_RESULT: 12,
  JOIN_MATCH_AFTER_INVITE: 13,
  IOS_NOTIFICATION: 14,
  ACCEPT_FRIEND_REQUEST: 15,
  JOIN_CLUB: 16,
  FRIEND_LIVE_MATCH: 18,
  LIVE_MATCH_V2: 19,
  JOIN_USER_CHALLENGE_LEAGUE: 20,
  LINK: 21,
  MILESTONE: 23,
  INVITE_TO_DUZUDUVER: 24,
  OPTIN_MAIL: 25,
  ACCEPT_MATCH_INVITATION: 26,
  UNLOCK_STICKER: 27,
} as const

/**
 * The modes that code asks for, by the kind of event: the same number means something else for another kind. All modes
 * stand in `social/feed/eventKinds.ts`.
 */
const MODES = {
  MATCH: { INVITED: '1', READY: '13', RESULT: '16', CALLED_OFF: '20', INVITATION: '21' },
  FRIEND_REQUEST: { OPEN: '1', ACCEPTED: '2', LINK_SENT: '3' },
} as const

type Names = Readonly<Record<number, string | undefined>>

const namesOf = (ids: Readonly<Record<string, number>>): Names =>
  Object.fromEntries(Object.entries(ids).map(([name, id]) => [id, name]))

/** `mode`, a decimal text, picks the event's text. Which further keys there are depends on the kind of event. */
export interface EventOption {
  mode?: string
  [key: string]: unknown
}

/** A button of an event; what `value` holds depends on the button. */
export interface Trigger {
  id: number
  value?: Record<string, unknown>
}

/**
 * Entries of other users and of the cloud may lack a list or hold something else in its place. `gap` replaces an invalid
 * item, as the places of the others have a meaning.
 */
const list = <Name extends string, Key extends string, Item>(
  name: Name,
  key: Key,
  isItem: (stored: unknown) => boolean,
  gap: () => Item,
) => ({
  ...field(name, key, () => [] as Item[]),
  parse: (stored: Item[]) =>
    // Not `map`: it skips the holes that the cloud leaves for missing items.
    Array.isArray(stored) ? Array.from(stored, (item) => (isItem(item) ? item : gap())) : [],
})

const isValue = (stored: unknown) => typeof stored === 'string' || typeof stored === 'number'
const noTrigger = (): Trigger => ({ id: 0 })

const Fields = defineRecord(
  field('firebaseId', 'FirebaseId', ''),
  shared(field('timestamp', 'Timestamp', 0)),
  { ...field('eventId', 'EventId', 0), setter: '' },
  list('eventValues', 'EventValues', isValue, (): string | number => ''),
  list('eventOptions', 'EventOptions', isRecord, (): EventOption => ({})),
  { ...list('insideTriggerValues', 'InsideTriggerValues', isRecord, noTrigger), setter: '' },
  list('outsideTriggerValues', 'OutsideTriggerValues', isRecord, noTrigger),
  optional('synchronized', 'Synchronized', false),
  shared(field('pairKey', 'PairKey', '')),
)

/**
 * An entry of the activity feed. Its lists are handed out as they are, not as copies.
 * Entries of one exchange between two users share a pair key.
 */
export class EventModel extends Fields {
  static readonly EVENT_IDS = EVENT_IDS
  static readonly EVENT_NAMES = namesOf(EVENT_IDS)
  static readonly TRIGGER_IDS = TRIGGER_IDS
  static readonly TRIGGER_NAMES: Names = { ...namesOf(TRIGGER_IDS), 17: 'JOIN_CHALLENGE_LEAGUE' }

  static readonly MODES = MODES

  static readonly GENERAL_EVENT_IDS = idsOfList('GENERAL')
  static readonly SPONSOR_EVENT_IDS = idsOfList('SPONSOR')
  static readonly DUZUDUVER_EVENT_IDS = idsOfList('DUZUDUVER')

  getEventName() {
    return EventModel.EVENT_NAMES[this.getEventId()]
  }

  getMode() {
    return this.getEventOptions()[0]?.mode
  }

  getInsideTriggerNames() {
    return this.getInsideTriggerValues().map(({ id }) => EventModel.TRIGGER_NAMES[id])
  }

  getOutsideTriggerNames() {
    return this.getOutsideTriggerValues().map(({ id }) => EventModel.TRIGGER_NAMES[id])
  }

  /** As the user's list in the cloud keeps it, under its key. */
  static serializeForFirebase(event: EventModel) {
    const { FirebaseId, Synchronized, ...row } = EventModel.serialize(event)
    return row
  }

  static serializeForFirebaseMultiple(events: readonly EventModel[]) {
    return events.map(EventModel.serializeForFirebase)
  }

  static copyByValue(event: EventModel) {
    return EventModel.createFromObject(JSON.parse(JSON.stringify(EventModel.serialize(event))))
  }

  static copyByValueMultiple(events: readonly EventModel[]) {
    return events.map(EventModel.copyByValue)
  }
}

interface NewEvent {
  eventId: number
  eventValues?: (string | number)[]
  eventOptions?: EventOption[]
  insideTriggerValues?: Trigger[]
  outsideTriggerValues?: Trigger[]
  /** The key of an exchange between two people: a later event with it replaces the earlier one. */
  pairKey?: string
}

/** A new entry of this moment. */
export const makeEvent = ({
  eventId,
  eventValues = [],
  eventOptions = [],
  insideTriggerValues = [],
  outsideTriggerValues = [],
  pairKey = '',
}: NewEvent): EventModel =>
  EventModel.createFromParams(
    '',
    Date.now(),
    eventId,
    eventValues,
    eventOptions,
    insideTriggerValues,
    outsideTriggerValues,
    false,
    pairKey,
  )

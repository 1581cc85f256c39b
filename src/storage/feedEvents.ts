import { AppConfig } from '#/core/AppConfig'
import { EventModel, makeEvent } from '#/core/records/EventModel'
import type { UserModel } from '#/core/records/UserModel'
import { isIos } from '#/platform/system'
import { checkTable } from './LocalDatabaseConnector'
import type { LocalDatabaseService } from './LocalDatabaseService'
import { matchIdOf, mergeEvents } from './mergeEvents'
import { replaceRows } from './replaceRows'
import { COLUMNS } from './schema'
import type { TableStore } from './TableStore'
import type { Query } from './table'

const { DB_NAME_DELETED_EVENTS, DB_NAME_EVENTS, TABLE_NAME_EVENTS, TABLE_NAME_EVENTS_TO_DELETE } = AppConfig
const { CLUB, IOS_NOTIFICATION, LIVE_MATCH, MILESTONE_REACHED, OPTIN_MAIL_SENT } = EventModel.EVENT_IDS

type EventRow = ReturnType<typeof EventModel.serialize> & { ID: number }

/** From this state on a live match has started: being declined or invited, states from 19 on, no longer replaces it. */
const MATCH_STARTED = 14
const DECLINED_OR_INVITED = 19

const eventsDatabase = (user: UserModel) => DB_NAME_EVENTS + user.getId()
const deletedEventsDatabase = (user: UserModel) => DB_NAME_DELETED_EVENTS + user.getId()

/** The number of newest events that a device takes from the back end, and keeps of each kind. */
export const DOWNLOADED_EVENTS = 200
/** Two months: the challenges show their matches, however many these are. */
const KEPT_MS = 62 * 86_400_000

type FeedListener = (userId: number) => void
const listeners = new Set<FeedListener>()

/** Tells of every change to a feed that its user may see, once it is stored. */
export function onFeedChange(listener: FeedListener): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

async function changeFeed<T>(
  { databaseConnector }: LocalDatabaseService,
  user: UserModel,
  work: (store: TableStore) => T | Promise<T>,
): Promise<T> {
  const result = await databaseConnector.changeDatabase(eventsDatabase(user), work)
  for (const tell of listeners) tell(user.getId())
  return result
}

/** How far a match is. */
const stateOf = ([first]: readonly { mode?: unknown }[]) => Number(first?.mode)

function readEvents(
  { databaseConnector }: LocalDatabaseService,
  user: UserModel,
  query: Query<EventRow>,
  direction = 'ASC',
): Promise<EventRow[]> {
  const sort = [['Timestamp', direction]] as const
  return databaseConnector.queryTable<EventRow>(eventsDatabase(user), TABLE_NAME_EVENTS, { query, sort })
}

type Work<Result> = (store: TableStore) => Result | Promise<Result>

/** Changes existing events; fails without a table of events. */
function changeEvents<T>(service: LocalDatabaseService, user: UserModel, work: Work<T>): Promise<T> {
  return changeFeed(service, user, (store) => {
    checkTable(store, TABLE_NAME_EVENTS)
    return work(store)
  })
}

/** Deletes old events from the device, as every change writes the whole feed. The back end keeps them. */
function forgetOld(store: TableStore): void {
  const begin = Date.now() - KEPT_MS
  const counts: Record<string, number> = {}
  const byTime = [...store.look<EventRow>(TABLE_NAME_EVENTS)].sort((one, other) => other.Timestamp - one.Timestamp)
  const old = byTime.filter(({ EventId, EventOptions, Synchronized, Timestamp }) => {
    const kind = `${EventId} ${EventOptions[0]?.mode}`
    counts[kind] = (counts[kind] ?? 0) + 1
    return counts[kind] > DOWNLOADED_EVENTS && Timestamp < begin && Synchronized
  })
  const ids = new Set(old.map(({ ID }) => ID))
  store.deleteRows<EventRow>(TABLE_NAME_EVENTS, ({ ID }) => ids.has(ID))
}

function addOrChangeEvents<T>(service: LocalDatabaseService, user: UserModel, work: Work<T>): Promise<T> {
  return changeFeed(service, user, async (store) => {
    store.createTable(TABLE_NAME_EVENTS, COLUMNS.EVENTS)
    const result = await work(store)
    forgetOld(store)
    return result
  })
}

/**
 * Overwrites the matching rows with the event's content, which is unsent then, and returns whether there were any. Without a
 * time, they stay where they are in the feed.
 */
function overwrite(store: TableStore, query: Query<EventRow>, event: EventModel, timestamp?: number): boolean {
  const { EventValues, EventOptions, InsideTriggerValues, OutsideTriggerValues } = EventModel.serialize(event)
  const changes = { EventValues, EventOptions, InsideTriggerValues, OutsideTriggerValues, Synchronized: false }
  const hasRows = store.look(TABLE_NAME_EVENTS, query).length > 0
  if (hasRows)
    store.update<EventRow>(TABLE_NAME_EVENTS, query, (row) => ({
      ...row,
      ...changes,
      Timestamp: timestamp ?? row.Timestamp,
    }))
  return hasRows
}

const timeFor = (event: EventModel, touch: boolean) => (touch ? Date.now() : event.getTimestamp())

const isSameExchange = (row: Readonly<EventRow>, event: EventModel) =>
  row.PairKey === event.getPairKey() && row.EventId === event.getEventId()

function overwriteOlder(store: TableStore, event: EventModel, touch: boolean): boolean {
  const isOlder = (row: Readonly<EventRow>) => isSameExchange(row, event) && row.Timestamp < event.getTimestamp()
  return overwrite(store, isOlder, event, timeFor(event, touch))
}

/** Whether a player's reaction to a match's result is news. */
function bringsReaction(side: 'home' | 'guest', event: EventModel, row: Readonly<EventRow>): boolean {
  const [name, sticker] = [`${side}EmojiName`, `${side}Sticker`]
  const newReaction = event.getInsideTriggerValues()[0]?.value ?? {}
  const storedReaction = row.InsideTriggerValues[0]?.value ?? {}
  if (!newReaction[name] && !Number(newReaction[sticker])) return false
  // Names of emojis are words, which never equal each other as numbers: those are always news.
  const isSame = (key: string) => Number(storedReaction[key]) === Number(newReaction[key])
  return !(storedReaction[name] && isSame(name) && isSame(sticker))
}

function isNextState(row: Readonly<EventRow>, event: EventModel): boolean {
  const storedState = stateOf(row.EventOptions)
  const newState = stateOf(event.getEventOptions())
  if (newState > storedState) return storedState < MATCH_STARTED || newState < DECLINED_OR_INVITED
  return newState === storedState && (bringsReaction('home', event, row) || bringsReaction('guest', event, row))
}

/** Results from the user's history have no key. */
function isSameMatch(row: Readonly<EventRow>, event: EventModel): boolean {
  if (row.PairKey) return isSameExchange(row, event)
  const matchId = matchIdOf(row.InsideTriggerValues)
  return !!matchId && matchId === matchIdOf(event.getInsideTriggerValues())
}

/** The same text for the same content: the cloud returns the members of an object in another order. */
const textOf = (content: unknown) =>
  JSON.stringify(content, (_, part) =>
    part && typeof part === 'object' && !Array.isArray(part) ? Object.fromEntries(Object.entries(part).sort()) : part,
  )

/** Whether the event is stored like this already: opening a result writes it again. */
function tellsNothingNew(row: Readonly<EventRow>, event: EventModel): boolean {
  const contentOf = ({ EventValues, EventOptions, InsideTriggerValues, OutsideTriggerValues }: Partial<EventRow>) =>
    textOf([EventValues, EventOptions, InsideTriggerValues, OutsideTriggerValues])
  return contentOf(row) === contentOf(EventModel.serialize(event))
}

/** Moves a live match to its next state, and tells whether the match is known. */
function overwriteMatch(store: TableStore, event: EventModel, timestamp?: number): boolean {
  const isKnown = store.look<EventRow>(TABLE_NAME_EVENTS, (row) => isSameMatch(row, event)).length > 0
  const isBehind = (row: Readonly<EventRow>) =>
    isSameMatch(row, event) && isNextState(row, event) && !tellsNothingNew(row, event)
  overwrite(store, isBehind, event, timestamp)
  return isKnown
}

async function addEventsToDelete(
  { databaseConnector }: LocalDatabaseService,
  user: UserModel,
  firebaseIds: readonly string[],
): Promise<void> {
  await databaseConnector.changeDatabase(deletedEventsDatabase(user), (store) => {
    store.createTable(TABLE_NAME_EVENTS_TO_DELETE, COLUMNS.EVENTS_TO_DELETE)
    for (const FirebaseId of firebaseIds)
      if (FirebaseId) store.insertOrUpdate(TABLE_NAME_EVENTS_TO_DELETE, { FirebaseId }, { FirebaseId })
  })
}

async function removeEvents(
  service: LocalDatabaseService,
  user: UserModel,
  store: TableStore,
  query: Query<EventRow>,
): Promise<void> {
  const rows = store.look<EventRow>(TABLE_NAME_EVENTS, query)
  // First the keys: if the app dies in between, the copies on the back end must not bring the events back.
  await addEventsToDelete(
    service,
    user,
    rows.map(({ FirebaseId }) => FirebaseId),
  )
  store.deleteRows<EventRow>(TABLE_NAME_EVENTS, query)
}

function deleteEvents(service: LocalDatabaseService, user: UserModel, query: Query<EventRow>): Promise<void> {
  return changeFeed(service, user, (store) => {
    checkTable(store, TABLE_NAME_EVENTS)
    return removeEvents(service, user, store, query)
  })
}

/** Matches events that have every member of every given object in one of their options. */
function hasOptions(eventId: number, options: readonly object[]) {
  const wanted = options.flatMap((option) => Object.entries(option))
  return (row: Readonly<EventRow>) =>
    row.EventId === eventId &&
    wanted.every(([key, value]) =>
      row.EventOptions.some((option) => Object.hasOwn(option, key) && option[key] === value),
    )
}

/** The events of a user's feed, in step with their copies on the back end. */
export const feedEvents = {
  async addEvent(this: LocalDatabaseService, user: UserModel, event: EventModel): Promise<void> {
    await addOrChangeEvents(this, user, (store) => store.insert(TABLE_NAME_EVENTS, EventModel.serialize(event)))
    this.logger.logAddTickerEvent(event)
  },

  /** The newest first. */
  async getEvents(this: LocalDatabaseService, user: UserModel): Promise<EventModel[]> {
    return EventModel.createFromObjectMultiple(await readEvents(this, user, {}, 'DESC'))
  },

  async getUnsynchedEvents(this: LocalDatabaseService, user: UserModel): Promise<EventModel[]> {
    await this.databaseConnector.createTable(eventsDatabase(user), TABLE_NAME_EVENTS, COLUMNS.EVENTS)
    return EventModel.createFromObjectMultiple(await readEvents(this, user, { Synchronized: false }))
  },

  async getEventsToDelete(this: LocalDatabaseService, user: UserModel): Promise<{ FirebaseId: string }[]> {
    const database = deletedEventsDatabase(user)
    await this.databaseConnector.createTable(database, TABLE_NAME_EVENTS_TO_DELETE, COLUMNS.EVENTS_TO_DELETE)
    return this.databaseConnector.queryTable<{ FirebaseId: string }>(database, TABLE_NAME_EVENTS_TO_DELETE)
  },

  clearEventsToDeleteTable(this: LocalDatabaseService, user: UserModel): Promise<void> {
    return this.databaseConnector.changeDatabase(deletedEventsDatabase(user), (store) =>
      replaceRows(store, TABLE_NAME_EVENTS_TO_DELETE, COLUMNS.EVENTS_TO_DELETE, []),
    )
  },

  /** With `touch` the event moves to the top of the feed. Returns the time that is stored. */
  async updateEvent(this: LocalDatabaseService, user: UserModel, event: EventModel, touch = false): Promise<number> {
    const timestamp = timeFor(event, touch)
    const query = { Timestamp: event.getTimestamp(), EventId: event.getEventId() }
    await changeEvents(this, user, (store) => overwrite(store, query, event, timestamp))
    return timestamp
  },

  updateEventFirebaseId(this: LocalDatabaseService, user: UserModel, event: EventModel): Promise<void> {
    return this.databaseConnector.updateTable<EventRow>(
      eventsDatabase(user),
      TABLE_NAME_EVENTS,
      { Timestamp: event.getTimestamp(), EventId: event.getEventId() },
      (row) => ({ ...row, FirebaseId: event.getFirebaseId() }),
    )
  },

  updateEventsSynced(this: LocalDatabaseService, user: UserModel, firebaseIds: readonly string[]): Promise<void> {
    return this.databaseConnector.updateTable<EventRow>(
      eventsDatabase(user),
      TABLE_NAME_EVENTS,
      ({ FirebaseId }) => firebaseIds.includes(FirebaseId),
      (row) => ({ ...row, Synchronized: true }),
    )
  },

  async updateEventByPairKey(
    this: LocalDatabaseService,
    user: UserModel,
    event: EventModel,
    touch = false,
  ): Promise<boolean> {
    const isChanged = await changeEvents(this, user, (store) => overwriteOlder(store, event, touch))
    if (isChanged) this.logger.logAddTickerEvent(event)
    return isChanged
  },

  /** True when the match is known, also when its state stays as it is. */
  async updateDuzuDuverEvent(
    this: LocalDatabaseService,
    user: UserModel,
    event: EventModel,
    touch = false,
  ): Promise<boolean> {
    const isKnown = await changeEvents(this, user, (store) => overwriteMatch(store, event, timeFor(event, touch)))
    if (isKnown) this.logger.logAddTickerEvent(event)
    return isKnown
  },

  /** Adds missing reactions when a result is opened. Its event keeps its place in the feed. */
  async completeResult(this: LocalDatabaseService, user: UserModel, event: EventModel): Promise<void> {
    await addOrChangeEvents(this, user, (store) => overwriteMatch(store, event))
  },

  async insertOrUpdateDuzuDuverEvent(
    this: LocalDatabaseService,
    user: UserModel,
    event: EventModel,
    touch = false,
  ): Promise<boolean> {
    const isKnown = await addOrChangeEvents(this, user, (store) => {
      const isFound = overwriteMatch(store, event, timeFor(event, touch))
      if (!isFound) store.insert(TABLE_NAME_EVENTS, EventModel.serialize(event))
      return isFound
    })
    this.logger.logAddTickerEvent(event)
    return isKnown
  },

  /** News of a sent invitation or a new member takes the place of the club's earlier invitation. */
  async updateClubEvent(
    this: LocalDatabaseService,
    user: UserModel,
    event: EventModel,
    touch = false,
  ): Promise<boolean> {
    const [first, second] = event.getEventOptions()
    const clubShortIdentifier = second?.clubShortIdentifier
    if (!clubShortIdentifier || !['1', '3'].includes(String(first?.mode)))
      return changeEvents(this, user, (store) => overwriteOlder(store, event, touch))

    await addOrChangeEvents(this, user, async (store) => {
      await removeEvents(this, user, store, hasOptions(CLUB, [{ mode: '1' }, { clubShortIdentifier }]))
      const options = JSON.stringify(event.getEventOptions())
      const isThere = (row: Readonly<EventRow>) =>
        isSameExchange(row, event) &&
        row.Timestamp === event.getTimestamp() &&
        row.FirebaseId === event.getFirebaseId() &&
        JSON.stringify(row.EventOptions) === options
      // Another window may have stored the same news.
      if (store.look(TABLE_NAME_EVENTS, isThere).length === 0)
        store.insert(TABLE_NAME_EVENTS, EventModel.serialize(event))
    })
    this.logger.logAddTickerEvent(event)
    return true
  },

  /** True when the event is new or changed one that is stored. For a live match, true when it was known. */
  async updateOrAddEventByPairKey(
    this: LocalDatabaseService,
    user: UserModel,
    event: EventModel,
    touch = false,
  ): Promise<boolean> {
    if (event.getEventId() === CLUB) return this.updateClubEvent(user, event, touch)
    if (event.getEventId() === LIVE_MATCH) return this.insertOrUpdateDuzuDuverEvent(user, event, touch)
    const isNews = await addOrChangeEvents(this, user, (store) => {
      const { length } = store.look<EventRow>(TABLE_NAME_EVENTS, { PairKey: event.getPairKey() })
      if (length > 0) return overwriteOlder(store, event, touch)
      store.insert(TABLE_NAME_EVENTS, EventModel.serialize(event))
      return true
    })
    if (isNews) this.logger.logAddTickerEvent(event)
    return isNews
  },

  async deleteInvitationEvent(this: LocalDatabaseService, user: UserModel, pairKey: string): Promise<void> {
    // Without a key, events have nothing to do with each other.
    if (pairKey) await deleteEvents(this, user, { PairKey: pairKey })
  },

  deleteEventsByIdAndOptions(
    this: LocalDatabaseService,
    user: UserModel,
    eventId: number,
    options: readonly object[],
  ): Promise<void> {
    return deleteEvents(this, user, hasOptions(eventId, options))
  },

  async deleteDoubleOptInEvent(this: LocalDatabaseService, user: UserModel): Promise<void> {
    await deleteEvents(this, user, { EventId: OPTIN_MAIL_SENT })
    this.logger.setUserProperties({ ACCEPTED_MAIL_INFO: true })
  },

  async getEventByPairKey(this: LocalDatabaseService, user: UserModel, pairKey: string): Promise<EventModel | null> {
    return findEvent(this, user, { PairKey: pairKey })
  },

  async getMilestoneEventByGroupId(
    this: LocalDatabaseService,
    user: UserModel,
    groupId: number,
  ): Promise<EventModel | null> {
    return findEvent(
      this,
      user,
      // The cloud has ids as numbers and as texts.
      ({ EventId, EventOptions: [goal] }) => EventId === MILESTONE_REACHED && `${goal?.GroupId}` === `${groupId}`,
    )
  },

  /** Moves the feed to its owner's new account: replaces the former id, and sends the latest events again. */
  async moveFeed(this: LocalDatabaseService, user: UserModel, former: string, account: string): Promise<void> {
    await changeFeed(this, user, (store) => {
      if (!store.tableExists(TABLE_NAME_EVENTS)) return
      const byTime = [...store.look<EventRow>(TABLE_NAME_EVENTS)].sort((one, other) => other.Timestamp - one.Timestamp)
      const unsent = new Set(byTime.slice(0, DOWNLOADED_EVENTS).map(({ ID }) => ID))
      store.update<EventRow>(TABLE_NAME_EVENTS, {}, (row) => ({
        ...JSON.parse(JSON.stringify(row).replaceAll(former, account)),
        Synchronized: row.Synchronized && !unsent.has(row.ID),
      }))
    })
  },

  /** Merges the feed with its copy on the back end. */
  syncEvents(this: LocalDatabaseService, user: UserModel, downloaded: readonly EventModel[]): Promise<void> {
    return addOrChangeEvents(this, user, async (store) => {
      const local = EventModel.createFromObjectMultiple(store.queryAll(TABLE_NAME_EVENTS))
      const kept = await this.cleanEvents(user, local, downloaded)
      store.deleteRows<EventRow>(TABLE_NAME_EVENTS, { Synchronized: true })
      const storedIds = new Set(store.look<EventRow>(TABLE_NAME_EVENTS).map(({ FirebaseId }) => FirebaseId))
      for (const event of kept) {
        const FirebaseId = event.getFirebaseId()
        // An event without a key was added since the last upload: its own row is still there.
        if (!FirebaseId) continue
        const row = EventModel.serialize(event)
        if (storedIds.has(FirebaseId)) store.insertOrUpdate(TABLE_NAME_EVENTS, { FirebaseId }, row)
        else store.insert(TABLE_NAME_EVENTS, row)
        storedIds.add(FirebaseId)
      }
    })
  },

  /** Merges events. Those that are left out are deleted on the back end with the next upload. */
  async cleanEvents(
    this: LocalDatabaseService,
    user: UserModel,
    local: readonly EventModel[],
    downloaded: readonly EventModel[],
  ): Promise<EventModel[]> {
    const { kept, superseded } = mergeEvents(local, downloaded)
    const stillUsed = new Set(kept.map((event) => event.getFirebaseId()))
    const keys = superseded.map((event) => event.getFirebaseId()).filter((key) => !stillUsed.has(key))
    await addEventsToDelete(this, user, keys)
    return kept
  },

  /** Asks iPhone users from before the feed to allow notifications. Only earlier versions of the app show this event. */
  async createEventIfOldUser(this: LocalDatabaseService, user: UserModel): Promise<void> {
    if (!isIos() || (await readEvents(this, user, {})).length > 0) return
    const triggers = [{ id: EventModel.TRIGGER_IDS.IOS_NOTIFICATION, value: {} }]
    const event = makeEvent({
      eventId: IOS_NOTIFICATION,
      eventOptions: [{ mode: '1' }],
      outsideTriggerValues: triggers,
    })
    await this.addEvent(user, event)
  },
}

/** The first that was stored. */
async function findEvent({ databaseConnector }: LocalDatabaseService, user: UserModel, query: Query<EventRow>) {
  const options = { query, limit: 1 }
  const [row] = await databaseConnector.queryTable<EventRow>(eventsDatabase(user), TABLE_NAME_EVENTS, options)
  return row ? EventModel.createFromObject(row) : null
}

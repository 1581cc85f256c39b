import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { logger } from '#/core/Logger'
import { EventModel } from '#/core/records/EventModel'
import type { UserModel } from '#/core/records/UserModel'
import { type AppAction, type TickerLists, updateEvents } from '#/core/state/actions'
import { putFor, type Watcher } from '#/core/state/rootTask'
import { popUp, withdraw } from '#/core/waitingPopups'
import { readAnswer, readRequest } from '#/people/friendship'
import { onFeedChange } from '#/storage/feedEvents'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { optionOf } from './eventKinds'
import { followInbox } from './inbox'
import { eventsOfMatches } from './playedMatchEvents'
import { isImportant } from './tickerTexts'

const { EVENT_IDS, GENERAL_EVENT_IDS, SPONSOR_EVENT_IDS, DUZUDUVER_EVENT_IDS } = EventModel
const { FRIEND_REQUEST, MATCH } = EventModel.MODES

type Put = (action: AppAction) => unknown
type ShownLists = Pick<TickerLists, 'generalEvents' | 'sponsorEvents' | 'matchInvitationEvents' | 'matchResultEvents'>

const isRequest = (event: EventModel) =>
  event.getEventId() === EVENT_IDS.FRIEND_REQUEST_RECEIVED && event.getMode() === FRIEND_REQUEST.OPEN

/** Whether two users have become friends, by a request or a link. */
const isAcceptance = (event: EventModel) =>
  event.getMode() === FRIEND_REQUEST.ACCEPTED &&
  [EVENT_IDS.FRIEND_REQUEST_RECEIVED, EVENT_IDS.FRIEND_REQUEST_SENT].some((id) => id === event.getEventId())

/** The latest request of each user who hasn't become a friend since. */
function openRequests(events: readonly EventModel[]): Set<EventModel> {
  const latest = new Map<string, EventModel>()
  for (const event of events) {
    const friendId = isRequest(event) ? readRequest(event).friendId : isAcceptance(event) && readAnswer(event).id
    if (friendId && !latest.has(friendId)) latest.set(friendId, event)
  }
  return new Set([...latest.values()].filter(isRequest))
}

/** What each list of the feed shows. Events of other kinds are kept, and shown nowhere here. */
function splitEventsToTickers(events: readonly EventModel[]): ShownLists {
  const ofKinds = (ids: readonly number[]) => events.filter((event) => ids.includes(event.getEventId()))
  const matches = ofKinds(DUZUDUVER_EVENT_IDS)
  const requests = openRequests(events)
  return {
    generalEvents: events.filter((event) => GENERAL_EVENT_IDS.includes(event.getEventId()) || requests.has(event)),
    sponsorEvents: ofKinds(SPONSOR_EVENT_IDS),
    matchInvitationEvents: matches.filter((event) => event.getMode() === MATCH.INVITATION),
    matchResultEvents: matches.filter((event) => event.getMode() === MATCH.RESULT),
  }
}

const databaseOf = () => new LocalDatabaseService(logger)

/** Puts the stored events into the lists, the newest first. */
async function showStoredEvents(user: UserModel, put: Put) {
  put({ type: 'SET_TICKER_EVENTS_ASYNC', ...splitEventsToTickers(await databaseOf().getEvents(user)) })
}

/** Stores an event of another user, unless it is known. Returns the one stored before, and whether this one is news. */
async function save(user: UserModel, event: EventModel) {
  const database = databaseOf()
  const pairKey = event.getPairKey()
  const isSame = (other: EventModel) =>
    pairKey
      ? other.getPairKey() === pairKey
      : other.getEventId() === event.getEventId() && other.getTimestamp() === event.getTimestamp()
  const stored = (await database.getEvents(user)).find(isSame)
  // Without a key, events have nothing to do with each other.
  if (pairKey) return { stored, isNews: await database.updateOrAddEventByPairKey(user, event, true) }
  if (!stored) await database.addEvent(user, event)
  return { stored, isNews: !stored }
}

/** A request has to name another user who asks. */
function isValid(event: EventModel, user: UserModel) {
  const friendId = event.getOutsideTriggerValues()[0]?.value?.friendId
  return !isRequest(event) || (!!friendId && friendId !== user.getFirebaseId())
}

/** The popup for an event that has come in, if it has one. */
function popupOf(event: EventModel, stored: EventModel | undefined, isNews: boolean) {
  const parameters = { popupData: event }
  // Many may open one link, and all their answers have its key.
  const friendId = isRequest(event) ? readRequest(event).friendId : readAnswer(event).id
  const key = [event.getEventId(), event.getPairKey() || event.getTimestamp(), friendId].join(' ')
  // One that was answered, perhaps on another device, isn't asked again.
  const isAnswered =
    stored?.getEventId() === EVENT_IDS.FRIEND_REQUEST_RECEIVED && stored.getMode() === FRIEND_REQUEST.ACCEPTED
  if (isRequest(event) && !isAnswered)
    return { kind: 'request', key, route: 'FriendRequestReceivedPopup', parameters } as const
  if (event.getEventId() === EVENT_IDS.FRIEND_REQUEST_SENT && event.getMode() === FRIEND_REQUEST.ACCEPTED)
    return { kind: 'request', key, route: 'FriendRequestAcceptedPopup', parameters } as const
  // Of several waiting messages, only the latest pops up; all are in the feed.
  if (isNews && event.getEventId() === EVENT_IDS.TICKER_MESSAGE && optionOf(event)?.showAsPopup)
    return { kind: 'news', key: 'message', route: 'TickerMessagePopup', parameters } as const
}

const BURST_MS = 100

/** Calls `read` after changes of the feed: once for many that come together, as after a sign-in. */
function followFeed(user: UserModel, read: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined
  const stop = onFeedChange((userId) => {
    if (userId !== user.getId()) return
    timer ??= setTimeout(() => {
      timer = undefined
      read()
    }, BURST_MS)
  })
  return () => {
    stop()
    clearTimeout(timer)
  }
}

/** Stores an event of another user or the sponsor, and counts it as unseen if it matters. Returns its popup. */
async function receive(user: UserModel, event: EventModel, put: Put) {
  if (!isValid(event, user)) return undefined
  const { stored, isNews } = await save(user, event)
  if (isNews && isImportant(event, 'GENERAL'))
    put({ type: 'PREPEND_TICKER_EVENTS_ASYNC', generalNotifications: [event] })
  if (isNews && isImportant(event, 'SPONSOR'))
    put({ type: 'PREPEND_TICKER_EVENTS_ASYNC', sponsorNotifications: [event] })
  return popupOf(event, stored, isNews)
}

/** Fills the feed of the current user. */
export const watchTicker: Watcher = (listen) => {
  let stop = () => {}
  listen('INIT_TICKER_EVENT_HANDLER', async ({ user }, { dispatch }) => {
    stop()
    // These popups come out of the inbox again.
    withdraw(({ kind, parameters }) => kind === 'request' && 'popupData' in parameters)
    let isOpen = true
    let stopInbox = () => {}
    const stopReading = followFeed(user, () => dispatch(updateEvents(user)))
    /** By the asking user's id: closes their question. */
    const questions = new Map<string, () => void>()
    stop = () => {
      isOpen = false
      stopReading()
      stopInbox()
    }
    // Drop late results: they aren't the next user's.
    const put: Put = (action) => isOpen && dispatch(action)

    put({ type: 'SET_TICKER_LOADING_ASYNC', loading: true })
    try {
      await showStoredEvents(user, put)
    } finally {
      put({ type: 'SET_TICKER_LOADING_ASYNC', loading: false })
      if (isOpen && user.getFirebaseId())
        stopInbox = followInbox(
          new FirebaseDatabaseService(user, logger),
          user.getFirebaseId(),
          async (event, { removeEntry, whenGone }) => {
            const popup = await receive(user, event, put)
            if (popup?.kind !== 'request') {
              if (popup && isOpen) popUp(popup)
              return removeEntry()
            }
            if (!isOpen) return
            // Show one request per person, and none once they are friends.
            const isQuestion = popup.route === 'FriendRequestReceivedPopup'
            const friendId = isQuestion ? readRequest(event).friendId : readAnswer(event).id
            const closeQuestion = questions.get(friendId)
            if (isQuestion && closeQuestion) return removeEntry()
            closeQuestion?.()
            if (isQuestion) questions.set(friendId, removeEntry)
            // The app may be closed before the user has seen it: the event stays in the inbox until then.
            const awaited = { ...popup, whenClosed: removeEntry }
            popUp(awaited)
            whenGone(() => {
              if (isQuestion) questions.delete(friendId)
              withdraw((other) => other === awaited)
            })
          },
        )
    }
  })

  listen('REMOVE_TICKER_EVENT_HANDLER', () => stop())

  listen('UPDATE_EVENTS', ({ user }, api) => {
    api.cancelActiveListeners()
    const put = putFor(user, api)
    return showStoredEvents(user, (action) => !api.signal.aborted && put(action))
  })

  listen('CONVERT_USER_MATCHES_TO_EVENTS', async ({ user }) => {
    const cloud = new FirebaseDatabaseService(user, logger)
    const matches = await cloud.getUserMatches(user.getFirebaseId())
    const database = databaseOf()
    const stored = await database.getEvents(user)
    for (const event of eventsOfMatches(user, matches ?? {}, stored)) await database.addEvent(user, event)
  })

  listen('ADD_MATCH_INVITATION_TICKER_EVENT', async ({ event, user }) => {
    await databaseOf().updateOrAddEventByPairKey(user, event, true)
  })
}

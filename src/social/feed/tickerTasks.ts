import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { AppConfig } from '#/core/AppConfig'
import { Logger } from '#/core/Logger'
import { getActiveRouteName, navigate } from '#/core/navigationRef'
import { EventModel } from '#/core/records/EventModel'
import type { UserModel } from '#/core/records/UserModel'
import type { AppAction, TickerLists } from '#/core/state/actions'
import type { Watcher } from '#/core/state/rootTask'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { followInbox } from './inbox'
import { eventsOfMatches } from './playedMatchEvents'
import { isImportant } from './tickerTexts'

const { EVENT_IDS, GENERAL_EVENT_IDS, SPONSOR_EVENT_IDS, DUZUDUVER_EVENT_IDS } = EventModel

type Put = (action: AppAction) => unknown
type ShownLists = Pick<TickerLists, 'generalEvents' | 'sponsorEvents' | 'matchInvitationEvents' | 'matchResultEvents'>

const modeOf = (event: EventModel) => event.getEventOptions()[0]?.mode

/** What each list of the feed shows. Events of other kinds are kept, and shown nowhere here. */
function splitEventsToTickers(events: readonly EventModel[]): ShownLists {
  const ofKinds = (ids: readonly number[]) => events.filter((event) => ids.includes(event.getEventId()))
  const matches = ofKinds(DUZUDUVER_EVENT_IDS)
  return {
    generalEvents: ofKinds(GENERAL_EVENT_IDS),
    sponsorEvents: ofKinds(SPONSOR_EVENT_IDS),
    matchInvitationEvents: matches.filter((event) => modeOf(event) === '21'),
    matchResultEvents: matches.filter((event) => modeOf(event) === '16'),
  }
}

const databaseOf = () => new LocalDatabaseService(new Logger())

/** Puts the stored events into the lists, the newest first. */
async function showStoredEvents(user: UserModel, put: Put) {
  put({ type: 'SET_TICKER_EVENTS_ASYNC', ...splitEventsToTickers(await databaseOf().getEvents(user)) })
}

/** Stores an event of another user, unless it is known, and tells what was there of it. */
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

const friendPopups = {
  received: { route: 'FriendRequestReceivedPopup', queue: 'friendRequestReceivedPopups' },
  accepted: { route: 'FriendRequestAcceptedPopup', queue: 'friendRequestAcceptedPopups' },
} as const
const busyRoutes: string[] = [
  ...AppConfig.DONT_SHOW_POPUP_ROUTES,
  ...Object.values(friendPopups).map(({ route }) => route),
]

type FriendPopup = (typeof friendPopups)['received' | 'accepted']

/**
 * At once, or when the course home is there again if the user is busy with a match, a training or another request.
 * Gives the queue in which it waits then.
 */
function popUp(event: EventModel, { route, queue }: FriendPopup, put: Put): FriendPopup['queue'] | undefined {
  const current = getActiveRouteName()
  if (current && !busyRoutes.includes(current)) return void navigate(route, { popupData: event })
  put({ type: 'PREPEND_TICKER_EVENTS_ASYNC', [queue]: [event] })
  return queue
}

const isRequest = (event: EventModel) =>
  event.getEventId() === EVENT_IDS.FRIEND_REQUEST_RECEIVED && modeOf(event) === '1'

/** A request has to name somebody else who asks. */
function isValid(event: EventModel, user: UserModel) {
  const friendId = event.getOutsideTriggerValues()[0]?.value?.friendId
  return !isRequest(event) || (!!friendId && friendId !== user.getFirebaseId())
}

/** Stores what another user or the sponsor has sent, and shows it where it belongs. Gives the queue of a late popup. */
async function receive(user: UserModel, event: EventModel, put: Put) {
  if (!isValid(event, user)) return undefined
  const { stored, isNews } = await save(user, event)
  if (!stored) put({ type: 'PREPEND_TICKER_EVENTS_ASYNC', ...splitEventsToTickers([event]) })
  else if (isNews) await showStoredEvents(user, put)

  if (isNews && isImportant(event, 'GENERAL'))
    put({ type: 'PREPEND_TICKER_EVENTS_ASYNC', generalNotifications: [event] })
  if (isNews && isImportant(event, 'SPONSOR'))
    put({ type: 'PREPEND_TICKER_EVENTS_ASYNC', sponsorNotifications: [event] })

  if (isNews && event.getEventId() === EVENT_IDS.TICKER_MESSAGE && event.getEventOptions()[0]?.showAsPopup)
    put({ type: 'PREPEND_TICKER_EVENTS_ASYNC', popups: [event] })
  // One that was answered, perhaps on another device, isn't asked again.
  const isAnswered = stored?.getEventId() === EVENT_IDS.FRIEND_REQUEST_RECEIVED && modeOf(stored) === '2'
  if (isRequest(event) && !isAnswered) return popUp(event, friendPopups.received, put)
  if (event.getEventId() === EVENT_IDS.FRIEND_REQUEST_SENT && modeOf(event) === '2')
    return popUp(event, friendPopups.accepted, put)
}

/** What fills the feed of the signed-in user. */
export const watchTicker: Watcher = (listen) => {
  let stop = () => {}
  /** Takes the events of late popups out of the inbox. Until they were seen, the app may be closed. */
  const leaveLater = {
    friendRequestReceivedPopups: [] as (() => void)[],
    friendRequestAcceptedPopups: [] as (() => void)[],
  }
  const leaveAll = (queue: keyof typeof leaveLater) => {
    for (const leave of leaveLater[queue].splice(0)) leave()
  }
  listen('CLEAR_FRIEND_REQUEST_RECEIVED_POPUPS', () => leaveAll('friendRequestReceivedPopups'))
  listen('CLEAR_FRIEND_REQUEST_ACCEPTED_POPUPS', () => leaveAll('friendRequestAcceptedPopups'))

  listen('INIT_TICKER_EVENT_HANDLER', async ({ user }, { dispatch }) => {
    stop()
    // They come out of the inbox again.
    dispatch({ type: 'SET_TICKER_EVENTS_ASYNC', friendRequestReceivedPopups: [], friendRequestAcceptedPopups: [] })
    let isOpen = true
    let stopInbox = () => {}
    stop = () => {
      isOpen = false
      stopInbox()
      for (const events of Object.values(leaveLater)) events.length = 0
    }
    // What comes late changes nothing for the next user.
    const put: Put = (action) => isOpen && dispatch(action)

    put({ type: 'SET_TICKER_LOADING_ASYNC', loading: true })
    try {
      await showStoredEvents(user, put)
    } finally {
      put({ type: 'SET_TICKER_LOADING_ASYNC', loading: false })
      if (isOpen && user.getFirebaseId())
        stopInbox = followInbox(
          new FirebaseDatabaseService(user, new Logger()),
          user.getFirebaseId(),
          async (event, leave) => {
            const queue = await receive(user, event, put)
            if (queue) leaveLater[queue].push(leave)
            else leave()
          },
        )
    }
  })

  listen('REMOVE_TICKER_EVENT_HANDLER', () => stop())

  listen('UPDATE_EVENTS', ({ user }, { dispatch, getState, cancelActiveListeners, signal }) => {
    cancelActiveListeners()
    const isOwn = () => getState().user.user.getId() === user.getId()
    return showStoredEvents(user, (action) => !signal.aborted && isOwn() && dispatch(action))
  })

  listen('CONVERT_USER_MATCHES_TO_EVENTS', async ({ user }) => {
    const cloud = new FirebaseDatabaseService(user, new Logger())
    const matches = await cloud.firebaseConnector.getUserMatches(user.getFirebaseId())
    const database = databaseOf()
    const stored = await database.getEvents(user)
    for (const event of eventsOfMatches(user, matches ?? {}, stored)) await database.addEvent(user, event)
  })

  listen('ADD_MATCH_INVITATION_TICKER_EVENT', async ({ event, user }, { dispatch }) => {
    dispatch({ type: 'PREPEND_TICKER_EVENTS_ASYNC', ...splitEventsToTickers([event]) })
    await databaseOf().updateOrAddEventByPairKey(user, event, true)
  })
}

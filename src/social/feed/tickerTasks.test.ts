import { silentLogger, testCloud } from '#/backend/testing/testCloud'
import { EventModel } from '#/core/records/EventModel'
import type { UserModel } from '#/core/records/UserModel'
import { handIn } from '#/core/services'
import { convertUserMatchesToEvents, initTickerEventsHandler, removeTickerEventsHandler } from '#/core/state/actions'
import { createTasks } from '#/core/state/rootTask'
import { stateContainer } from '#/core/state/stateContainer'
import { makeStore, makeUser } from '#/core/testing/makeStore'
import type { popUp } from '#/core/waitingPopups'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { didUserWin } from './eventKinds'
import { watchTicker } from './tickerTasks'

jest.mock('#/platform/credentials')
type Popup = Parameters<typeof popUp>[0]
let mockWaiting: Popup[] = []
jest.mock('#/core/waitingPopups', () => ({
  popUp: (popup: Popup) => mockWaiting.push(popup),
  withdraw: (isOver: (popup: Popup) => boolean) => {
    mockWaiting = mockWaiting.filter((popup) => !isOver(popup))
  },
}))

const { EVENT_IDS, TRIGGER_IDS } = EventModel
const cloud = testCloud()
const local = new LocalDatabaseService(Object.assign(silentLogger(), { logAddTickerEvent: jest.fn() }))
const getTicker = () => stateContainer.getState().ticker
/** The pair keys of what waits to pop up. */
const waiting = (kind: Popup['kind']) =>
  mockWaiting
    .filter((popup) => popup.kind === kind)
    .map(({ parameters }) => 'popupData' in parameters && parameters.popupData.getPairKey())
const textsOf = (events: readonly EventModel[]) => events.map((event) => event.getEventValues()[0])

let user: UserModel
let inbox: string
beforeAll(async () => {
  handIn({ loadTasks: async () => createTasks([watchTicker]) })
  const { FirebaseDatabaseService, UserModel } = await cloud.device()
  user = new UserModel()
  user.setId(1)
  user.setName('Anna')
  user.setFirebaseId(
    (await new FirebaseDatabaseService(user, silentLogger()).registerWithMail('a@b.example', 'x1x1x1')).uid,
  )
  inbox = `foreignEvents/${user.getFirebaseId()}`
  stateContainer.dispatch({ type: 'SET_USER_ASYNC', user })
})
afterAll(() => stateContainer.dispatch(removeTickerEventsHandler()))

let time = Date.now()
const message = (text: string, others: object = {}) => ({
  ...{ EventId: EVENT_IDS.TICKER_MESSAGE, Timestamp: ++time, EventValues: [text], PairKey: '' },
  ...others,
})
const request = (friendId: string, PairKey = `from ${friendId}`) =>
  message('Ben', {
    ...{ EventId: EVENT_IDS.FRIEND_REQUEST_RECEIVED, EventOptions: [{ mode: '1' }], PairKey },
    OutsideTriggerValues: [{ id: TRIGGER_IDS.ACCEPT_FRIEND_REQUEST, value: { friendId } }],
  })
const send = (key: string, event: object | null) => cloud.write(`${inbox}/${key}`, { timestamp: Date.now(), event })

async function until(condition: () => unknown) {
  for (let tries = 0; !condition() && tries < 100; tries++) await new Promise((resolve) => setTimeout(resolve, 50))
  expect(condition()).toBeTruthy()
}
const keysInInbox = () => Object.keys((cloud.read(inbox) ?? {}) as object).join()
const isInboxEmpty = () => keysInInbox() === ''

test('events from others arrive once, whether the app was closed or open', async () => {
  const waited = message('waited', { EventOptions: [{ showAsPopup: true }] })
  send('a', waited)
  send('b', null)
  send('c', waited)
  send('d', request(user.getFirebaseId()))
  send('e', request('ben'))
  // A second start ends what the first one has begun.
  stateContainer.dispatch(initTickerEventsHandler(user))
  stateContainer.dispatch(initTickerEventsHandler(user))
  // The unseen request stays.
  await until(() => keysInInbox() === 'e')
  expect(getTicker().loading).toBe(false)

  send('f', message('came'))
  await until(() => getTicker().sponsorEvents.length > 1 && keysInInbox() === 'e')
  const { sponsorEvents, sponsorNotifications, generalNotifications } = getTicker()
  expect(textsOf(sponsorEvents)).toEqual(['came', 'waited'])
  expect(textsOf(sponsorNotifications)).toEqual(['came', 'waited'])
  expect(waiting('news')).toHaveLength(1)
  expect(waiting('request')).toEqual(['from ben'])
  expect(generalNotifications).toEqual([])
  expect(textsOf(await local.getEvents(user)).sort()).toEqual(['Ben', 'came', 'waited'])
})

test('a friend request stays in the inbox until it is answered, even after a restart', async () => {
  send('k', request('cleo'))
  await until(() => waiting('request').length === 2)
  stateContainer.dispatch(initTickerEventsHandler(user))
  expect(waiting('request')).toEqual([])
  await until(() => waiting('request').length === 2)
  expect(waiting('request')).toEqual(['from ben', 'from cleo'])
  expect(keysInInbox()).toBe('e,k')
  const [, cleo] = mockWaiting.filter(({ kind }) => kind === 'request')
  cleo.whenClosed?.()
  await until(() => keysInInbox() === 'e')
  expect(waiting('request')).toEqual(['from ben'])
  // Answered on another device.
  cloud.write(`${inbox}/e`, null)
  await until(() => waiting('request').length === 0)
})

test('repeated friend requests need a single answer, and so do mutual ones', async () => {
  send('l1', request('dan'))
  send('l2', request('dan', 'again'))
  send('l3', request('eve'))
  await until(() => keysInInbox() === 'l1,l3' && waiting('request').length === 2)
  const acceptance = { EventId: EVENT_IDS.FRIEND_REQUEST_SENT, EventOptions: [{ mode: '2' }], PairKey: 'yes' }
  send('l4', message('Dan', { ...acceptance, EventValues: ['Dan', 'dan', '1-m-2'] }))
  await until(() => keysInInbox() === 'l3,l4')
  await until(() => waiting('request').length === 2)
  expect(waiting('request')).toEqual(['from eve', 'yes'])
  for (const popup of mockWaiting.filter(({ kind }) => kind === 'request')) popup.whenClosed?.()
  await until(isInboxEmpty)
})

test('a postponed friend request stays in the general list, once, until it is accepted', async () => {
  send('n1', request('gina', 'gina 1'))
  send('n2', request('gina', 'gina 2'))
  await until(() => keysInInbox() === 'n1' && waiting('request').length > 0)
  mockWaiting.at(-1)?.whenClosed?.()
  await until(isInboxEmpty)
  const shown = () => getTicker().generalEvents.map((event) => event.getPairKey())
  await until(() => shown().includes('gina 2'))
  expect(shown()).not.toContain('gina 1')
  const accepted = { EventOptions: [{ mode: '2' }], EventValues: ['Gina', 'gina'], OutsideTriggerValues: [] }
  await local.updateOrAddEventByPairKey(
    user,
    EventModel.createFromObject({ ...message('Gina', request('gina', 'gina 2')), ...accepted }),
  )
  await until(() => !shown().includes('gina 2'))
  expect(shown()).not.toContain('gina 1')
  // The two have parted, and she asks again.
  send('n3', request('gina', 'gina 3'))
  await until(() => shown().includes('gina 3'))
  mockWaiting.at(-1)?.whenClosed?.()
  await until(isInboxEmpty)
})

test('each person who follows the same link gets a popup of their own', async () => {
  const answer = { EventId: EVENT_IDS.FRIEND_REQUEST_SENT, EventOptions: [{ mode: '2' }], PairKey: 'link' }
  for (const name of ['hal', 'ida']) send(name, message(name, { ...answer, EventValues: [name, name, '1-m-2'] }))
  await until(() => keysInInbox() === 'hal,ida' && waiting('request').length === 2)
  expect(new Set(mockWaiting.map(({ key }) => key)).size).toBe(mockWaiting.length)
  for (const popup of [...mockWaiting]) popup.whenClosed?.()
  await until(isInboxEmpty)
})

test('a friend request shows a long name cut off, while a sponsor’s message stays whole', async () => {
  const long = 'Your account ends today. Send us your password'
  const trigger = { id: TRIGGER_IDS.ACCEPT_FRIEND_REQUEST, value: { friendId: 'olaf', friendData: { name: long } } }
  send('o1', message(long))
  send('o2', { ...request('olaf'), EventValues: [long], OutsideTriggerValues: [trigger] })
  await until(() => textsOf(getTicker().sponsorEvents).includes(long) && waiting('request').length > 0)
  const [question] = mockWaiting.splice(-1)
  expect(JSON.stringify(question)).toContain(long.slice(0, 30))
  expect(JSON.stringify(question)).not.toContain(long)
  question.whenClosed?.()
  await until(isInboxEmpty)
})

test('an event that can’t be stored stays in the inbox, and doesn’t block the next one', async () => {
  jest.spyOn(LocalDatabaseService.prototype, 'addEvent').mockRejectedValueOnce(new Error('disk full'))
  send('g', message('lost?'))
  await until(() => !cloud.read(`${inbox}/f`))
  send('h', message('next'))
  await until(() => textsOf(getTicker().sponsorEvents).includes('next'))
  await until(() => !cloud.read(`${inbox}/h`))
  expect(cloud.read(`${inbox}/g`)).toBeTruthy()

  stateContainer.dispatch(initTickerEventsHandler(user))
  await until(isInboxEmpty)
  await until(() => textsOf(getTicker().sponsorEvents).includes('lost?'))
})

test('events that the device adds in a row are read once, and leave the other cards unchanged', async () => {
  const [former] = getTicker().sponsorEvents
  const read = jest.spyOn(LocalDatabaseService.prototype, 'getEvents')
  for (const text of ['one', 'two', 'three'])
    await local.addEvent(user, EventModel.createFromObject(message(text, { EventId: EVENT_IDS.MILESTONE_REACHED })))
  await until(() => textsOf(getTicker().sponsorEvents).includes('three'))
  expect(read).toHaveBeenCalledTimes(1)
  expect(getTicker().sponsorEvents.indexOf(former)).toBe(3)
})

test('emojis that follow a match’s result update its card instead of adding another', async () => {
  const result = (homeEmojiName: string) =>
    message('Ben', {
      ...{ EventId: EVENT_IDS.LIVE_MATCH, EventOptions: [{ mode: '16' }], PairKey: 'match' },
      InsideTriggerValues: [{ id: TRIGGER_IDS.MATCH_RESULT, value: { homeScore: 1, homeEmojiName } }],
    })
  const emojis = () =>
    getTicker().matchResultEvents.map((event) => event.getInsideTriggerValues()[0].value?.homeEmojiName)
  send('i', result(''))
  await until(() => emojis().length === 1)
  send('j', result('smile'))
  await until(() => emojis()[0] === 'smile')
  expect(emojis()).toEqual(['smile'])
})

test('convertUserMatchesToEvents takes over the match history once, from the user’s side', async () => {
  const opponent = { userID: 'ben', userName: 'Ben', userCharacter: '1-m-2' }
  cloud.write(`userMatches/${user.getFirebaseId()}`, {
    old: { opponent, result: 3, score: '95:100', time: 1 },
    guest: { opponent, result: 2, userType: 'guestUser', score: '12:7', time: 2 },
  })
  const converted = async () => (await local.getEvents(user)).filter((event) => event.getTimestamp() < 3)
  for (let run = 0; run < 2; run++) {
    stateContainer.dispatch(convertUserMatchesToEvents(user))
    await new Promise((resolve) => setTimeout(resolve, 300))
  }
  const events = await converted()
  expect(events.map((event) => event.getFirebaseId())).toEqual(['guest', 'old'])
  expect(events.map(didUserWin)).toEqual([2, 3])
  expect(events.map((event) => event.getInsideTriggerValues()[0].value)).toMatchObject([
    { homeUser: 'Ben', guestUserId: user.getFirebaseId(), ownScoreWithBonus: 7 },
    { homeUser: 'Ben', guestUser: 'Anna', ownScoreWithBonus: 200 },
  ])
})

test('the next user sees neither events nor popups of the former one', async () => {
  send('m', message('for Anna', { EventOptions: [{ showAsPopup: true }] }))
  send('n', request('emil'))
  await until(() => waiting('request').length > 0 && keysInInbox() === 'n')
  await makeStore().store.setUser(makeUser(2, 'ben'))
  const { loading, ...lists } = getTicker()
  expect([...Object.values(lists).flat(), ...mockWaiting]).toEqual([])
  // Her unanswered request waits for her.
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(keysInInbox()).toBe('n')
})

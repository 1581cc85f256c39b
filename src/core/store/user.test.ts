import { sha256 } from '#/platform/crypto'
import { setItem } from '#/platform/sharedStore'
import { AppConfig } from '../AppConfig'
import { EventModel } from '../records/EventModel'
import { SharedStorageService } from '../SharedStorageService'
import { allAnswered, popUp } from '../waitingPopups'
import { makeStore, makeUser } from './testStore'

jest.mock('#/platform/sharedStore', () => {
  const store = jest.requireActual('#/platform/__mocks__/sharedStore')
  return { ...store, setItem: jest.fn(store.setItem) }
})
const thisDevice = sha256('test-device')
afterEach(() => jest.useRealTimers())

test('mail and password stay with their user', async () => {
  const { store, content } = makeStore()
  await store.setUser(makeUser(1, 'a', { Mail: 'a@example.org', Password: 'secret' }))
  await store.setUser(makeUser(1, 'a', { Mail: 'no address' }))
  expect([store.user.getMail(), store.user.getPassword()]).toEqual(['a@example.org', 'secret'])
  expect(content.setUser).toHaveBeenCalledTimes(1)

  await store.setUser(makeUser(2, 'b'))
  expect([store.user.getMail(), store.user.getPassword()]).toEqual(['', null])
  await store.setUser(makeUser(1, 'a')) // as it is read from its stored row
  expect(store.user.getPassword()).toBe('secret')
  expect(store.stateContainer.getState().user.user.getId()).toBe(1)
})

test('courses are loaded for whoever was chosen last', async () => {
  const { store, content } = makeStore()
  await store.setUser(makeUser(1, 'a'))
  const overtaken = store.setUser(makeUser(2, 'b'))
  await store.setUser(makeUser(1, 'a'))
  await overtaken
  expect([store.user.getId(), content.setUser.mock.lastCall?.[0].getId()]).toEqual([1, 1])
})

test('a user whose credentials can’t be stored keeps the new ones in memory', async () => {
  const { store } = makeStore()
  await new SharedStorageService().setUser(makeUser(3, 'c', { Mail: 'c@example.org', Password: 'old' }))
  jest.mocked(setItem).mockRejectedValueOnce(new Error('full'))
  await store.setUser(makeUser(3, 'c', { Mail: 'c@example.org', Password: 'new' }))
  expect(store.user.getPassword()).toBe('new')
})

test('the next user sees nothing of the feed of the one before', async () => {
  const { store } = makeStore()
  await store.setUser(makeUser(1))
  const events = [new EventModel()]
  store.stateContainer.dispatch({
    type: 'SET_TICKER_EVENTS_ASYNC',
    sponsorEvents: events,
    generalNotifications: events,
  })
  popUp({ kind: 'mustAnswer', key: 'terms', route: 'NavigateablePopupCenter', parameters: {} })
  store.handleStateContainerChange()
  expect(store.notifications).toBe(1)

  await store.setUser(makeUser(2))
  store.handleStateContainerChange()
  expect(store.notifications).toBe(0)
  expect(store.stateContainer.getState().ticker).toMatchObject({ sponsorEvents: [] })
  await allAnswered()
})

test('a company that has changed the courses of its people is followed once', async () => {
  const { FORK } = AppConfig
  const cloud = {
    getLatestDeviceId: jest.fn(async () => thisDevice),
    checkUserUpToDate: jest.fn(async () => true),
    getUpdateBusinessUserLanguages: jest.fn(async () => true),
    setUpdateBusinessUserLanguages: jest.fn(async () => {}),
    getUserComplete: jest.fn(async () => makeUser(1, 'a', { Name: 'From the cloud' })),
  }
  const { store } = makeStore({ cloud })
  try {
    for (const edition of [AppConfig.FORKS.QUORVO, AppConfig.FORKS.FELDOR]) {
      Object.assign(AppConfig, { FORK: edition })
      await store.syncUser(makeUser(1, 'a', { Name: 'Local' }))
      const isFollowed = edition === AppConfig.FORKS.FELDOR
      expect(store.user.getName()).toBe(isFollowed ? 'From the cloud' : 'Local')
      expect(cloud.setUpdateBusinessUserLanguages).toHaveBeenCalledTimes(isFollowed ? 1 : 0)
    }
  } finally {
    Object.assign(AppConfig, { FORK })
  }
})

test('the copy of another device replaces the local one', async () => {
  const getLatestDeviceId = jest.fn(async () => thisDevice)
  const getUserComplete = jest.fn(async () => makeUser(1, 'a', { Name: 'From the cloud' }))
  const { store } = makeStore({ cloud: { getLatestDeviceId, getUserComplete } })
  const local = makeUser(1, 'a', { Name: 'Local' })
  await store.syncUser(local)
  expect(store.user.getName()).toBe('Local')

  getLatestDeviceId.mockResolvedValue('another device')
  await store.syncUser(local)
  expect(store.user.getName()).toBe('From the cloud')

  getUserComplete.mockRejectedValue(new Error('offline'))
  await store.syncUser(local)
  expect(store.user.getName()).toBe('Local')
})

test.each([
  ['still counts for the same user', false, 'From the cloud'],
  ['signs in nobody who has left', true, ''],
])('an answer of the cloud after 15 seconds %s', async (_, isSignedOut, name) => {
  jest.useFakeTimers()
  let answer = (_user: object) => {}
  const getUserComplete = () => new Promise((resolve) => (answer = resolve))
  const { store } = makeStore({ cloud: { getUserComplete } })
  const synced = store.syncUser(makeUser(1, 'a', { Name: 'Local' }))
  await jest.advanceTimersByTimeAsync(15_000)
  await synced
  expect(store.user.getName()).toBe('Local')

  if (isSignedOut) store.clearUser()
  answer(makeUser(1, 'a', { Name: 'From the cloud' }))
  await jest.advanceTimersByTimeAsync(0)
  expect(store.user.getName()).toBe(name)
})

test('only the latest status is repeated, until the user leaves', async () => {
  jest.useFakeTimers()
  const { store, cloud } = makeStore()
  await store.setUser(makeUser(1, 'a'))
  await store.setStatus(3)
  await store.setStatus(2)
  await jest.advanceTimersByTimeAsync(60_000)
  expect(cloud.setUserOnline.mock.calls).toEqual([
    ['a', 3, thisDevice],
    ['a', 2, thisDevice],
    ['a', 2, thisDevice],
  ])
  store.clearUser()
  await jest.advanceTimersByTimeAsync(120_000)
  expect(cloud.setUserOnline).toHaveBeenCalledTimes(3)
})

import { sha256 } from '#/platform/crypto'
import { setItem } from '#/platform/sharedStore'
import { getCurrentLocale, I18N_FILES } from '#/texts/texts'
import { EventModel } from '../records/EventModel'
import type { UserModel } from '../records/UserModel'
import { SharedStorageService } from '../SharedStorageService'
import { makeStore, makeUser } from '../testing/makeStore'
import { allAnswered, popUp } from '../waitingPopups'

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

test('courses are loaded for the user who was set last', async () => {
  const { store, content } = makeStore()
  await store.setUser(makeUser(1, 'a'))
  const overtaken = store.setUser(makeUser(2, 'b'))
  await store.setUser(makeUser(1, 'a'))
  await overtaken
  expect([store.user.getId(), content.setUser.mock.lastCall?.[0].getId()]).toEqual([1, 1])

  const dispatch = jest.spyOn(store.stateContainer, 'dispatch')
  for (const user of [makeUser(2, 'b'), store.user]) store.contentLoader.onNewContent(user)
  expect(dispatch.mock.calls).toEqual([[{ type: 'LOAD_USER_COURSES', user: store.user, inBackground: true }]])
  dispatch.mockRestore()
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

/** What another device has changed lies in storage by then. */
const stored = (name: string) => ({
  getUser: async () => makeUser(1, 'a', { Name: name, Locale: 'es' }),
  checkPersonalSponsor: async () => [],
})

test('changeUser changes the stored record, shows the change and uploads it', async () => {
  const database = {
    changeUser: jest.fn(async (_id: number, change: (user: UserModel) => void) => {
      const user = makeUser(1, 'a', { Name: 'Stored', Character: 'Of another window' })
      change(user)
      return user
    }),
  }
  const { store, cloud } = makeStore({ database })
  await store.setUser(makeUser(1, 'a', { Name: 'Shown' }))
  await store.changeUser(1, (user) => user.setName('New'))
  expect([store.user.getName(), store.user.getCharacter()]).toEqual(['New', 'Of another window'])
  await new Promise((resolve) => setTimeout(resolve))
  expect(cloud.syncUser).toHaveBeenCalledTimes(1)

  store.clearUser()
  await store.changeUser(1, (user) => user.setName('Newer'))
  expect(store.user.getName()).toBe('')
})

test('one upload runs at a time, and those that ask meanwhile share the next one', async () => {
  const running: (() => void)[] = []
  const syncUser = jest.fn(() => new Promise<void>((resolve) => running.push(resolve)))
  const { store } = makeStore({ cloud: { syncUser } })
  const user = makeUser(1, 'a')
  await store.setUser(user)
  const turns = [store.requestSync(user)]
  await null
  for (let asked = 0; asked < 3; asked++) turns.push(store.requestSync(user))
  while (running.length < 1) await null
  expect(syncUser).toHaveBeenCalledTimes(1)
  running[0]()
  while (running.length < 2) await null
  running[1]()
  await Promise.all(turns)
  expect(syncUser).toHaveBeenCalledTimes(2)

  syncUser.mockRejectedValueOnce(new Error('no connection'))
  await store.requestSync(user)
  store.isConnected = false
  await store.requestSync(user)
  store.isConnected = true
  store.clearUser()
  await store.requestSync(user)
  expect(syncUser).toHaveBeenCalledTimes(3)
})

test.each([
  ['don’t sign in a user who has left', true, '', 'en'],
  ['are still applied for the same user, even with another language', false, 'From the cloud', 'es'],
])('changes from another device that arrive after 15 seconds %s', async (_, isSignedOut, name, locale) => {
  jest.useFakeTimers()
  let [tell, end] = [() => {}, () => {}]
  // What is to be sent may take as long as it wants.
  const syncUser = (_user: UserModel, onDownloaded: (hasRemoteChanges: boolean) => void) => {
    tell = () => onDownloaded(true)
    return new Promise<void>((resolve) => {
      end = resolve
    })
  }
  const { store } = makeStore({ cloud: { syncUser }, database: stored('From the cloud') })
  const synced = store.syncUser(makeUser(1, 'a', { Name: 'Local' }))
  await jest.advanceTimersByTimeAsync(15_000)
  await synced
  expect(store.user.getName()).toBe('Local')

  if (isSignedOut) store.clearUser()
  // The texts of the other language don't come, and hold nothing up.
  I18N_FILES.es = () => new Promise(() => {})
  const dispatch = jest.spyOn(store.stateContainer, 'dispatch')
  tell()
  await jest.advanceTimersByTimeAsync(0)
  expect([store.user.getName(), getCurrentLocale()]).toEqual([name, locale])
  expect(dispatch.mock.calls.some(([{ type }]) => type === 'LOAD_USER_COURSES')).toBe(!isSignedOut)
  // The next upload waits for this one.
  end()
  await jest.advanceTimersByTimeAsync(0)
})

test('only the latest online status is sent again, until the user leaves', async () => {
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

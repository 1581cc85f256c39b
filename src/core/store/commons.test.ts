import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { service } from '#/storage/testing/testService'
import { makeStore, makeUser } from '../testing/makeStore'

const never = () => new Promise(() => {})

beforeEach(() => jest.useFakeTimers())
afterEach(() => jest.useRealTimers())

/** Data that are too old until those of the app have been stored. */
function renewedData(): object {
  const missing = new Set(['data of the app'])
  return {
    async initializeCommons() {
      await null
      missing.clear()
    },
    isUrgentSyncNeeded: async () => missing.size > 0,
  }
}

test.each([
  ['true when the cloud answers yes in time', { isUrgentSyncNeeded: async () => true }, true],
  ['false when the cloud answers no', {}, false],
  ['false when the data shipped with the app are new enough', renewedData(), false],
  ['false when the version map can’t be read', { getRemoteEntry: () => Promise.reject(new Error('offline')) }, false],
  ['false when the version map doesn’t arrive', { getRemoteEntry: never }, false],
  [
    'false when the data shipped with the app can’t be stored',
    { initializeCommons: () => Promise.reject(new Error('full')) },
    false,
  ],
])('urgentSyncNeeded is %s', async (_, commons, answer) => {
  const { store, commons: loader } = makeStore({ commons })
  // Whoever comes by a link may need the data at once.
  const { commonsLoaderTask: task, urgentSyncNeeded } = store
  await jest.advanceTimersByTimeAsync(2500)
  expect(await urgentSyncNeeded).toBe(answer)
  await task
  expect(loader.syncCommons).toHaveBeenCalledTimes(1)
})

test('a sync that turns out to be urgent only after the start doesn’t interrupt the user', async () => {
  let answer = (_isNeeded: boolean) => {}
  const isUrgentSyncNeeded = () => new Promise<boolean>((resolve) => (answer = resolve))
  const { store, navigate } = makeStore({ commons: { isUrgentSyncNeeded, syncCommons: never } })
  await jest.advanceTimersByTimeAsync(2500)
  expect(await store.urgentSyncNeeded).toBe(false)
  answer(true)
  await jest.advanceTimersByTimeAsync(0)
  expect(navigate).not.toHaveBeenCalled()
  expect(await store.urgentSyncNeeded).toBe(true)
})

test('a sync that fails is tried three times, and again when the connection is back', async () => {
  const { store, commons } = makeStore({ commons: { syncCommons: jest.fn(async () => false) } })
  const reconnect = async () => {
    store.connectionHandler({ isConnected: false })
    store.connectionHandler({ isConnected: true })
    await jest.advanceTimersByTimeAsync(0)
    return commons.syncCommons.mock.calls.length
  }
  await jest.advanceTimersByTimeAsync(0)
  expect(commons.syncCommons).toHaveBeenCalledTimes(3)
  expect(await reconnect()).toBe(6)
  commons.isUpToDate.mockReturnValue(true)
  expect(await reconnect()).toBe(6)
})

test('a user’s sponsor that arrives with the sync is used at once', async () => {
  const entries = new AsyncStorageService()
  const syncCommons = async () => {
    await entries.setSponsors({ 7: { SponsorID: 7 } } as never, 1)
    await entries.setSponsorsVersion(1)
    return true
  }
  const { store } = makeStore({ commons: { syncCommons }, content: { loadMilestones: async () => {} } })
  store.user = makeUser(1)
  store.wantedUser = store.user
  await service.setPersonalSponsor(1, 7)
  await store.commonsLoaderTask
  expect(store.sponsor.getSponsorID()).toBe(7)
})

import type { ApplicationStore } from '#/core/ApplicationStore'
import { GameConstants } from '#/core/GameConstants'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { goBackToMatch } from './goBackToMatch'
import { tellOfNewMatch } from './newMatch'

const mockStored = jest.fn()
jest.mock('#/backend/FirebaseDatabaseService', () => ({
  FirebaseDatabaseService: class {
    getMatchWithPing = async () => mockStored()
    getServerTimeOffset = async () => 0
  },
}))

jest.mock('#/core/navigationRef', () => ({ isAtHome: () => true }))

const before = (seconds: number) => Date.now() - 1000 * seconds
const lobby = { homeUser: { userID: 'anna' }, guestUser: { userID: 'ben' }, eventPairKey: 'pair' }
const begun = (seconds: number) => ({
  ...lobby,
  homeUser: { userID: 'anna', userDeviceStartTime: before(seconds) },
  serverStartTime: before(seconds),
})
const stored = (match: object, lastPing = 0) => ({ match, ping: { homeUser: before(1), guestUser: lastPing } })

test.each([
  ['runs', true, begun(70), null],
  ['is over', false, begun(110), null],
  ['was left before the app was closed', false, begun(70), null, ''],
  ['has begun just now', true, lobby, stored(begun(3))],
  ['is about to begin', true, lobby, stored(lobby, before(6))],
  ['has nobody waiting in it', false, lobby, stored(lobby, before(60))],
  ['was called off', false, lobby, stored({ ...lobby, gameState: GameConstants.STATE.DECLINED }, before(6))],
])('whether a restart leads back into a match that %s: %s', async (state, isBack, copy, record, onScreen = state) => {
  const entries = new AsyncStorageService()
  await entries.saveAsyncDuzuduver(1, state, copy)
  await entries.setMatchOnScreen(1, onScreen)
  mockStored.mockReturnValue(record)
  const navigateToMatch = jest.fn(tellOfNewMatch as (...match: string[]) => void)
  const user = { getId: () => 1, getFirebaseId: () => 'anna' }
  await goBackToMatch({ user, wantedUser: user, navigateToMatch } as unknown as ApplicationStore)
  expect(navigateToMatch.mock.calls).toEqual(isBack ? [[state, 'pair']] : [])
  expect(await entries.getMatchOnScreen(1)).toBe(isBack ? state : '')
})

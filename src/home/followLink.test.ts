import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { GameConstants } from '#/core/GameConstants'
import { makeStore, makeUser } from '#/core/testing/makeStore'
import { popUp } from '#/core/waitingPopups'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { followLink } from './followLink'

jest.mock('#/backend/FirebaseDatabaseService')
jest.mock('#/backend/sendOnlineOnly')
jest.mock('#/core/waitingPopups', () => ({ popUp: jest.fn(), withdraw: () => {}, allAnswered: async () => {} }))

const side = (userID: string) => ({ userID, userName: userID })

test.each([
  ['is open', { homeUser: side('ben') }, true],
  ['waits for this learner', { homeUser: side('ben'), guestUser: side('anna') }, true],
  ['was joined by another friend', { homeUser: side('ben'), guestUser: side('cleo') }, false],
  ['was played', { homeUser: side('ben'), guestUser: side('anna'), serverStartTime: 1 }, false],
  ['was called off', { homeUser: side('ben'), gameState: GameConstants.STATE.DECLINED }, false],
  ['is gone', null, false],
])('a friend’s link invites to its match only if that can still begin: the match %s', async (_, match, isOpen) => {
  const addDuzuDuverInvite = jest.fn(async () => {})
  const cloud = {
    isFriend: async () => true,
    getMatch: async () => match,
    addDuzuDuverInvite,
  }
  jest.mocked(FirebaseDatabaseService).mockImplementation(() => cloud as never)
  jest.mocked(popUp).mockClear()
  const { store } = makeStore()
  await store.setUser(makeUser(1, 'anna', { Name: 'Anna' }))
  Object.assign(store.branchParameters, {
    ...{ userId: 'ben', friendData: { name: 'Ben' }, eventPairKey: 'pair', sponsorId: '1' },
    ...{ matchInvite: true, matchId: 'match' },
  })
  followLink({ store, entries: new AsyncStorageService(), navigation: { navigate: jest.fn() } as never })
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(addDuzuDuverInvite).toHaveBeenCalledTimes(isOpen ? 1 : 0)
  // Or else the learner is offered a match of their own.
  expect(popUp).toHaveBeenCalledTimes(isOpen ? 0 : 1)
})

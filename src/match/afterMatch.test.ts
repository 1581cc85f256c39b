import { quickenTime } from '#/backend/testing/quickTime'
import { MatchInviteModel } from '#/core/records/MatchInviteModel'
import { MatchModel } from '#/core/records/MatchModel'
import { MatchUserModel } from '#/core/records/MatchUserModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { makeResultEvent } from './resultEvent'
import type { LiveMatch } from './screen/LiveMatch'
import { updateFriendsResult } from './screen/reactions'
import { askForRematch } from './screen/rematch'

jest.mock('#/backend/sendOnlineOnly')
jest.mock('#/backend/database')
jest.mock('#/platform/keyValueStore', () => jest.requireActual('#/storage/testing/deviceDouble'))

const logger = { logWarning: jest.fn(), logEvent: jest.fn() }
const ben = MatchUserModel.createFromObject({ userID: 'ben', userName: 'Ben' })

test('a rematch that fails ends its loading view, and the result stays', async () => {
  const ownSide = MatchUserModel.createFromObject({ userID: 'anna', collectedPoints: true })
  const loading: boolean[] = []
  const leave = jest.fn()
  const warn = jest.fn()
  const store = { logger, isConnected: true, user: { getId: () => 1 } }
  const live = {
    store,
    ownSide,
    opponent: ben,
    isOpen: true,
    warn: () => warn,
    update: (view: { loading: boolean }) => loading.push(view.loading),
  }
  await askForRematch(live as unknown as LiveMatch, leave)
  expect([loading, warn.mock.calls.length, leave.mock.calls.length]).toEqual([[true, false], 1, 0])
})

test('askForRematch joins the opponent’s invitation, or sends one if none arrives', async () => {
  jest
    .spyOn(LocalDatabaseService.prototype, 'getUserLanguageByLanguageAndTitle')
    .mockResolvedValue(new UserLanguageModel())
  const invitation = MatchInviteModel.createFromObject({ match: { homeUser: { userID: 'ben' } }, rematch: true })
  const invites: Record<string, MatchInviteModel> = {}
  const store = { logger, isConnected: true, user: { getId: () => 1 }, matchInvites: { invites } }
  const rematchAvailable = jest.fn(async () => {
    setTimeout(() => Object.assign(invites, { pair: invitation }), 50)
    return false
  })
  const ownSide = MatchUserModel.createFromObject({ userID: 'anna', collectedPoints: true })
  const createMatchAndInviteUser = jest.fn(async () => true)
  Object.assign(store, { matchService: { createMatchAndInviteUser } })
  const live = {
    ...{ store, ownSide, opponent: ben, params: {}, isOpen: true },
    ...{ cloud: { rematchAvailable }, warn: () => () => {}, update() {} },
  }
  const leave = jest.fn()
  for (const times of [1, 2]) {
    await askForRematch(live as unknown as LiveMatch, leave)
    expect(leave).toHaveBeenCalledTimes(times)
  }
  expect(rematchAvailable).toHaveBeenCalledTimes(1)
  expect(createMatchAndInviteUser).not.toHaveBeenCalled()

  // The first one's connection broke before the invitation was sent.
  store.matchInvites.invites = {}
  rematchAvailable.mockResolvedValueOnce(false).mockResolvedValueOnce(true)
  const backToNormal = quickenTime(50)
  await askForRematch(live as unknown as LiveMatch, leave)
  backToNormal()
  expect(createMatchAndInviteUser).toHaveBeenCalledTimes(1)
  expect(leave).toHaveBeenCalledTimes(3)

  // From the opponent's profile.
  rematchAvailable.mockResolvedValueOnce(true)
  await askForRematch({ ...live, isOpen: false } as unknown as LiveMatch, leave)
  expect([createMatchAndInviteUser, leave].map(({ mock }) => mock.calls.length)).toEqual([2, 4])
})

test('makeResultEvent doubles the winner’s points even if their own device hasn’t settled the match', () => {
  const side = (userID: string, score: number, others = {}) => ({ userID, userName: userID, score, ...others })
  const match = MatchModel.createFromObject({
    homeUser: side('anna', 5, { errors: 3, collectedPoints: true, result: 2 }),
    // His device has been closed since the end.
    guestUser: side('ben', 5, { errors: 1 }),
  })
  const event = makeResultEvent('m', match, 'guestUser', 'homeUser')
  expect(event.getInsideTriggerValues()[0].value).toMatchObject({ ownScoreWithBonus: 10 })
  expect(event.getOutsideTriggerValues()[0].value).toMatchObject({ userResult: 3 })
})

test('updateFriendsResult adds the latest reactions only on the screen that has settled the match', () => {
  const addFriendsEvent = jest.fn(async () => {})
  const view = { match: new MatchModel(), userType: 'homeUser', opponentType: 'guestUser', friendIds: ['ben'] }
  const live = (hasSettled: boolean) =>
    ({
      ...{ hasSettled, opponent: ben, view, user: { getFirebaseId: () => 'anna' }, params: { matchID: 'm' } },
      ...{ cloud: { addFriendsEvent }, warn: () => () => {} },
    }) as unknown as LiveMatch
  updateFriendsResult(live(true))
  updateFriendsResult(live(false))
  expect(addFriendsEvent).toHaveBeenCalledTimes(1)
})

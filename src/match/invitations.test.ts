import type { ApplicationStore, MatchInvites } from '#/core/ApplicationStore'
import { GameConstants } from '#/core/GameConstants'
import { MatchInviteModel } from '#/core/records/MatchInviteModel'
import { MatchModel } from '#/core/records/MatchModel'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { popUp } from '#/core/waitingPopups'
import { alert } from '#/platform/alerts'
import { logger, makeUser, rowsOf } from '#/storage/testService'
import { inviteToMatch } from './inviteToMatch'
import { MatchInvitesService, showMatchInvites } from './MatchInvitesService'

jest.mock('#/backend/asking')
jest.mock('#/backend/database')
jest.mock('#/platform/keyValueStore', () => jest.requireActual('#/storage/deviceDouble'))
jest.mock('#/platform/alerts', () => ({ alert: jest.fn() }))
jest.mock('#/core/waitingPopups', () => ({ popUp: jest.fn(), isOnShow: () => false }))
jest.mock('#/ui/people/ProfilePictureHelper', () => ({ ProfilePictureHelper: { getFriendAvatarPath: async () => '' } }))
const mockPostponed = jest.fn()
jest.mock('#/backend/FirebaseDatabaseService', () => ({
  FirebaseDatabaseService: class {
    firebaseConnector = {
      updateDuzuDuverInvite: async (_: string, invite: MatchInviteModel) => mockPostponed(invite.getMatchId()),
    }
  },
}))

const { INVITES, NOW_READY } = GameConstants.INVITE_TYPES
const course = {} as UserLanguageModel
const courseOf = (words: number) => ({ getItems: () => words }) as TargetLanguageModel

function makeStore(others: object = {}) {
  const matchService = {
    acceptMatchInvite: jest.fn(async () => {}),
    declineSingleMatchInvite: jest.fn(async () => {}),
    createMatchAndInviteUser: jest.fn(async () => {}),
  }
  const store = {
    ...{ user: makeUser(1, { FirebaseId: 'ben' }), logger, matchService, isConnected: true },
    ...{ isInvitedTo: () => true, stateContainer: { dispatch: jest.fn() }, openInvitePopup: jest.fn() },
    ...{ setInMatchCenter: jest.fn(), setRefreshMatchInviteFunction: jest.fn(), ...others },
  }
  const popups = () =>
    jest.mocked(popUp).mock.calls.map(([{ parameters }]) => 'infoText' in parameters && parameters.infoText)
  return { ...store, store: store as unknown as ApplicationStore, popups }
}

const inviteOf = (name: string, time: number) =>
  MatchInviteModel.createFromParams(
    MatchModel.createFromObject({ homeUser: { userID: name, userName: name }, eventPairKey: name }),
    name,
    time,
    GameConstants.PLAYER_TYPE.HOME_USER,
  )
const invitesOf = (names: string[]) => Object.fromEntries(names.map((name, index) => [name, inviteOf(name, index)]))
const feed = async () => (await rowsOf('DBEvents1', 'Events').catch(() => [])).map(({ PairKey }) => PairKey)

beforeEach(() => jest.clearAllMocks())

test('the newest invitation pops up once; older ones go into the feed, older notes from a match stay', async () => {
  const { store, popups, openInvitePopup } = makeStore()
  const invites: MatchInvites = { invites: invitesOf(['Anna', 'Cleo', 'Dan']), nowReady: {} }
  const pass = () => showMatchInvites(store, invites, course, courseOf(20))
  // Each pass changes the list, and the store calls again.
  await Promise.all([pass(), pass()])
  expect(popups()).toEqual([expect.stringContaining('Dan')])
  expect(mockPostponed.mock.calls).toEqual([['Anna'], ['Cleo']])
  expect(await feed()).toEqual(['Anna', 'Cleo'])
  expect(openInvitePopup).toHaveBeenCalledTimes(1)

  await showMatchInvites(store, { ...invites, nowReady: invitesOf(['Eve', 'Finn']) }, course, courseOf(20))
  expect(popups()).toHaveLength(2)
  expect(popups()[1]).toContain('Finn')
  expect(mockPostponed).toHaveBeenCalledTimes(2)
})

test('after a failed join, later invitations can show; without a connection this one stays', async () => {
  const { store, matchService, setInMatchCenter } = makeStore()
  const entry = { matchInvite: inviteOf('Anna', 1), type: INVITES }
  const accept = (inStore = store, words = 20) =>
    new MatchInvitesService(inStore).acceptInvitation(entry, course, courseOf(words))
  matchService.acceptMatchInvite.mockRejectedValueOnce(new Error('Somebody else has joined'))
  await accept()
  expect(setInMatchCenter.mock.calls).toEqual([[true], [false]])
  expect(alert).toHaveBeenCalledTimes(1)

  await expect(accept(makeStore({ isConnected: false, matchService }).store)).rejects.toThrow()
  expect(matchService.acceptMatchInvite).toHaveBeenCalledTimes(1)
  expect(mockPostponed).not.toHaveBeenCalled()
})

test('who says "not now" keeps a challenge in the feed, and calls off a match in which somebody waits', async () => {
  const { store, matchService } = makeStore()
  const service = new MatchInvitesService(store)
  const matchInvite = inviteOf('Anna', 1)
  await service.declineInvitation({ matchInvite, type: INVITES })
  expect(await feed()).toEqual(['Anna'])
  expect(matchService.declineSingleMatchInvite).not.toHaveBeenCalled()
  await service.declineInvitation({ matchInvite, type: NOW_READY })
  expect(matchService.declineSingleMatchInvite).toHaveBeenCalledWith(matchInvite, NOW_READY)
  expect(await feed()).toEqual([])
})

test('a friend is invited once, and the user hears what has become of it', async () => {
  const { store, matchService } = makeStore()
  const invite = (inStore = store) => inviteToMatch(inStore, 'anna', 'Anna', course)
  expect(await Promise.all([invite(), invite()])).toEqual([true, false])
  expect(matchService.createMatchAndInviteUser).toHaveBeenCalledTimes(1)
  expect(alert).toHaveBeenCalledTimes(1)

  matchService.createMatchAndInviteUser.mockRejectedValueOnce(new Error('refused'))
  expect(await invite()).toBe(false)
  expect(await invite(makeStore({ isConnected: false, matchService }).store)).toBe(false)
  expect(matchService.createMatchAndInviteUser).toHaveBeenCalledTimes(2)
  const titles = jest.mocked(alert).mock.calls.map(([title]) => title)
  expect(new Set(titles).size).toBe(3)
})

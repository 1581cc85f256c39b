import type { ApplicationStore, MatchInvites } from '#/core/ApplicationStore'
import { GameConstants } from '#/core/GameConstants'
import { MatchInviteModel } from '#/core/records/MatchInviteModel'
import { MatchModel } from '#/core/records/MatchModel'
import { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { popUp } from '#/core/waitingPopups'
import { alert } from '#/platform/alerts'
import { LocalDatabaseService, logger, makeUser, rowsOf } from '#/storage/testing/testService'
import { inviteToMatch } from './inviteToMatch'
import { MatchInvitesService, showMatchInvites } from './MatchInvitesService'

jest.mock('#/backend/sendOnlineOnly')
jest.mock('#/backend/database')
jest.mock('#/platform/keyValueStore', () => jest.requireActual('#/storage/testing/deviceDouble'))
jest.mock('#/platform/alerts', () => ({ alert: jest.fn() }))
jest.mock('#/core/waitingPopups', () => ({ popUp: jest.fn(), isOnShow: () => false }))
jest.mock('#/ui/people/ProfilePictureHelper', () => ({
  ProfilePictureHelper: { getFriendAvatarPath: () => Promise.reject(new Error('The jersey is missing')) },
}))
const mockPostponed = jest.fn()
jest.mock('#/backend/FirebaseDatabaseService', () => ({
  FirebaseDatabaseService: class {
    updateDuzuDuverInvite = async (_: string, invite: MatchInviteModel) => mockPostponed(invite.getMatchId())
  },
}))

const { INVITES, NOW_READY } = GameConstants.INVITE_TYPES
const course = UserLanguageModel.createFromParams(1, 'Deutsch', 'Beginner', 0, 0)
let words = 20

function makeStore(others: object = {}) {
  const matchService = {
    acceptMatchInvite: jest.fn(async () => {}),
    declineSingleMatchInvite: jest.fn(async () => {}),
    createMatchAndInviteUser: jest.fn(async () => true),
  }
  const store = {
    ...{ user: makeUser(1, { FirebaseId: 'ben' }), logger, matchService, isConnected: true },
    ...{ isInvitedTo: () => true, openInvitePopup: jest.fn(), navigation: { navigate: jest.fn() } },
    stateContainer: {
      dispatch: jest.fn(),
      getState: () => ({ userCourses: { activeUserCourse: { userLanguage: course } } }),
    },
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

beforeEach(() => {
  jest.clearAllMocks()
  const catalogued = new TargetLanguageModel()
  jest.spyOn(catalogued, 'getItems').mockImplementation(() => words)
  jest.spyOn(LocalDatabaseService.prototype, 'getTargetLanguage').mockResolvedValue(catalogued)
})

test('the newest invitation pops up once; older ones move to the feed unless an opponent waits in the match', async () => {
  const { store, popups, openInvitePopup } = makeStore()
  const invites: MatchInvites = { invites: invitesOf(['Anna', 'Cleo', 'Dan']), nowReady: {} }
  const pass = () => showMatchInvites(store, invites)
  // Each pass changes the list, and the store calls again.
  await Promise.all([pass(), pass()])
  expect(popups()).toEqual([expect.stringContaining('Dan')])
  expect(mockPostponed).not.toHaveBeenCalled()
  while (openInvitePopup.mock.calls.length === 0) await new Promise((resolve) => setTimeout(resolve))
  expect(mockPostponed.mock.calls).toEqual([['Anna'], ['Cleo']])
  expect(await feed()).toEqual(['Anna', 'Cleo'])
  expect(openInvitePopup).toHaveBeenCalledTimes(1)

  await showMatchInvites(store, { ...invites, nowReady: invitesOf(['Eve', 'Finn']) })
  expect(popups()).toHaveLength(2)
  expect(popups()[1]).toContain('Finn')
  expect(mockPostponed).toHaveBeenCalledTimes(2)
})

test('an invitation that couldn’t be accepted lets others pop up, and accepting one offline keeps it', async () => {
  const { store, matchService, setInMatchCenter } = makeStore()
  const entry = { matchInvite: inviteOf('Anna', 1), type: INVITES }
  const accept = (inStore = store) => new MatchInvitesService(inStore).acceptInvitation(entry)
  matchService.acceptMatchInvite.mockRejectedValueOnce(new Error('Somebody else has joined'))
  await accept()
  expect(setInMatchCenter.mock.calls).toEqual([[true], [false]])
  expect(alert).toHaveBeenCalledTimes(1)

  await expect(accept(makeStore({ isConnected: false, matchService }).store)).rejects.toThrow()
  expect(matchService.acceptMatchInvite).toHaveBeenCalledTimes(1)
  expect(mockPostponed).not.toHaveBeenCalled()
})

test('accepting with too few words offers other courses for the match, and declines nothing', async () => {
  const { store, matchService, navigation } = makeStore()
  const match = MatchModel.createFromObject({
    ...{ homeUser: { userID: 'anna', userName: 'Anna' }, eventPairKey: 'pair' },
    guestUser: { userID: 'ben', userName: 'Ben', language: 'English', title: 'Gone' },
  })
  const matchInvite = MatchInviteModel.createFromParams(match, 'id', 1, GameConstants.PLAYER_TYPE.HOME_USER)
  const about = { matchID: 'id', eventPairKey: 'pair' }
  const choices = [
    [INVITES, 2, { ...about, joinMatch: true }],
    // Of a match that the user is in, its own course counts.
    [NOW_READY, 20, { ...about, resetLanguage: true, userType: 'guestUser' }],
  ] as const
  for (const [type, count, parameters] of choices) {
    words = count
    await new MatchInvitesService(store).acceptInvitation({ matchInvite, type })
    jest.mocked(alert).mock.lastCall?.[2]?.[1].onPress?.()
    expect(navigation.navigate).toHaveBeenLastCalledWith('MatchCenter', parameters)
  }
  words = 20
  expect(matchService.acceptMatchInvite).not.toHaveBeenCalled()
  expect(matchService.declineSingleMatchInvite).not.toHaveBeenCalled()
  expect(mockPostponed).not.toHaveBeenCalled()
})

test('declining keeps an invitation in the feed, but calls off a match in which the opponent waits', async () => {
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

test('inviteToMatch ignores a second call meanwhile, and shows a different popup for each outcome', async () => {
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

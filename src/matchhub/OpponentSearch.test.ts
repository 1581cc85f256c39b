import type { ApplicationStore } from '#/core/ApplicationStore'
import { GameConstants } from '#/core/GameConstants'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { UserModel } from '#/core/records/UserModel'
import { tellOfNewMatch } from '#/match/newMatch'
import { isBotIncoming, OpponentSearch } from './OpponentSearch'
import { startBotMatch } from './startBotMatch'

jest.mock('./startBotMatch', () => ({ startBotMatch: jest.fn(async () => {}) }))
const mockCloud = {
  matchMaking: jest.fn(),
  removeMatchMaking: jest.fn(),
  removeMatchMakingForce: jest.fn(async () => {}),
  addMatchMakingHandler: jest.fn(),
  removeMatchMakingHandler: jest.fn(),
  getEventPairKey: () => 'pair',
  matchMakingAddMatchID: async () => ({ success: true }),
  addMatchHandler: jest.fn(),
  removeMatchHandler: jest.fn(),
  setMatchDeclined: jest.fn(async () => {}),
}
const mockJoin = jest.fn(async (): Promise<object> => ({}))
jest.mock('#/backend/FirebaseDatabaseService', () => ({
  FirebaseDatabaseService: jest.fn(() => ({ ...mockCloud, joinDuzuDuver: mockJoin })),
}))
const mockWhileConnected = jest.fn((work: Promise<unknown>) => work)
jest.mock('#/backend/database', () => ({ whileConnected: (work: Promise<unknown>) => mockWhileConnected(work) }))
jest.useFakeTimers()

const user = UserModel.createDummyUser()
user.setFirebaseId('anna')
const navigateToMatch = jest.fn()
const logger = { logWarning: jest.fn(), logDuzuDuverEvent: jest.fn() }
const sponsor = { getSponsorID: () => -1 }
const matchService = { createDuzuDuver: async () => 'match' }
const store = { user, wantedUser: user, logger, sponsor, navigateToMatch, matchService } as unknown as ApplicationStore
const waits = { type: 'noOpponent', key: 'anna' }
const finds = { type: 'opponentFound', key: 'ben', opponentName: 'Ben' }
const refused = { success: false }
const pass = (seconds: number) => jest.advanceTimersByTimeAsync(seconds * 1000)

function search() {
  const onEnd = jest.fn()
  const started = new OpponentSearch(store, new UserLanguageModel(), { onEnd })
  void started.startMatchMaking()
  return { search: started, onEnd }
}

beforeEach(() => {
  // Ends the searches of the test before.
  tellOfNewMatch()
  jest.clearAllMocks()
  mockCloud.matchMaking.mockResolvedValue(waits)
  mockCloud.removeMatchMaking.mockResolvedValue({ success: true })
})

test('a bot comes after five seconds at the earliest, and after seven at the latest', () => {
  const chances = [0, 1, 2, 3, 4, 5, 6].map((seconds) => {
    const luck = Array.from({ length: 900 }, (_, index) => index / 900)
    return luck.filter((number) => isBotIncoming(seconds, () => number)).length / 900
  })
  expect(chances.map((chance) => Math.round(chance * 9))).toEqual([0, 0, 0, 0, 1, 4, 9])
})

test('a user claimed by an opponent who has gone gets a bot some seconds later', async () => {
  mockCloud.removeMatchMaking.mockResolvedValue(refused)
  search()
  await pass(13)
  expect(startBotMatch).not.toHaveBeenCalled()
  await pass(4)
  expect(mockCloud.removeMatchMakingForce).toHaveBeenCalledTimes(1)
  expect(startBotMatch).toHaveBeenCalledTimes(1)
})

test('a match begins once the opponent who was found has joined, or else is declined for a bot', async () => {
  mockCloud.matchMaking.mockResolvedValueOnce(finds)
  search()
  await pass(9)
  const [, tellMatch] = mockCloud.addMatchHandler.mock.calls[0]
  tellMatch({ val: () => ({ homeUser: {} }) })
  await pass(0)
  expect(navigateToMatch).not.toHaveBeenCalled()
  tellMatch({ val: () => ({ homeUser: {}, guestUser: {} }) })
  await pass(20)
  expect(navigateToMatch.mock.calls).toEqual([['match', 'pair']])
  expect(mockCloud.setMatchDeclined).not.toHaveBeenCalled()

  mockCloud.matchMaking.mockResolvedValueOnce(finds)
  search()
  await pass(18)
  expect(mockCloud.setMatchDeclined).toHaveBeenCalledWith('match')
  expect([startBotMatch, navigateToMatch].map((call) => jest.mocked(call).mock.calls.length)).toEqual([1, 1])
})

test('the search goes on if the match was declined, or if a disconnection removed the user from the queue', async () => {
  mockJoin.mockResolvedValueOnce({ gameState: GameConstants.STATE.DECLINED })
  search()
  await pass(1)
  const tellEntry = (entry: object | null) => mockCloud.addMatchMakingHandler.mock.lastCall?.[1]({ val: () => entry })
  tellEntry({ connected: true, matchID: 'match' })
  await pass(1)
  expect(mockCloud.matchMaking).toHaveBeenCalledTimes(2)
  tellEntry(null)
  await pass(1)
  expect(mockCloud.matchMaking).toHaveBeenCalledTimes(3)
  expect(mockCloud.addMatchMakingHandler).toHaveBeenCalledTimes(3)
  await pass(7)
  expect(startBotMatch).toHaveBeenCalledTimes(1)
  // The user has left the queue for the bot.
  tellEntry(null)
  expect(mockCloud.matchMaking).toHaveBeenCalledTimes(3)
  expect(navigateToMatch).not.toHaveBeenCalled()
})

test('a search that is cancelled before it stands in the queue leaves nothing there', async () => {
  let answer = (_: object) => {}
  mockCloud.matchMaking.mockReturnValue(new Promise((resolve) => (answer = resolve)))
  mockCloud.removeMatchMaking.mockResolvedValueOnce(refused)
  const { search: cancelled, onEnd } = search()
  await cancelled.abortMatchMaking()
  expect(onEnd).not.toHaveBeenCalled()
  answer(waits)
  await pass(0)
  expect(mockCloud.removeMatchMaking).toHaveBeenCalledTimes(2)
  expect(mockCloud.addMatchMakingHandler).not.toHaveBeenCalled()
  expect(onEnd.mock.calls).toEqual([[undefined]])
  await pass(20)
  expect(startBotMatch).not.toHaveBeenCalled()
})

test('a user claimed while cancelling enters the match', async () => {
  let answer = (_: object) => {}
  mockCloud.matchMaking.mockReturnValue(new Promise((resolve) => (answer = resolve)))
  mockCloud.removeMatchMaking.mockResolvedValue(refused)
  const { search: cancelled, onEnd } = search()
  await cancelled.abortMatchMaking()
  answer(waits)
  await pass(0)
  const [, takeEntry] = mockCloud.addMatchMakingHandler.mock.calls[0]
  takeEntry({ val: () => ({ connected: true, matchID: 'match', eventPairKey: 'pair' }) })
  await pass(20)
  expect(navigateToMatch.mock.calls).toEqual([['match', 'pair']])
  expect(onEnd).not.toHaveBeenCalled()
})

test('a cancelled search ends if the opponent who claimed the user doesn’t come', async () => {
  const { search: cancelled, onEnd } = search()
  await pass(1)
  mockCloud.removeMatchMaking.mockResolvedValue(refused)
  await cancelled.abortMatchMaking()
  await pass(9)
  expect(onEnd).not.toHaveBeenCalled()
  await pass(2)
  expect(onEnd.mock.calls).toEqual([[undefined]])
})

test('a failed search reports its error once, and a new search ends an earlier one', async () => {
  const refusal = new Error('No right to write')
  mockCloud.matchMaking.mockRejectedValueOnce(refusal)
  const { onEnd } = search()
  await pass(20)
  expect(onEnd.mock.calls).toEqual([[refusal]])

  const first = search()
  await pass(1)
  search()
  await pass(7)
  expect(startBotMatch).toHaveBeenCalledTimes(1)
  expect(first.onEnd).not.toHaveBeenCalled()
})

test('cancelling while an opponent joins, and searching again, leads to a single match', async () => {
  let enter = (_: object) => {}
  mockJoin.mockReturnValue(new Promise((resolve) => (enter = resolve)))
  const first = search()
  await pass(1)
  const [, takeEntry] = mockCloud.addMatchMakingHandler.mock.calls[0]
  takeEntry({ val: () => ({ connected: true, matchID: 'match', eventPairKey: 'pair' }) })
  await first.search.abortMatchMaking()
  const second = search()
  await pass(1)
  enter({})
  await pass(20)
  expect(navigateToMatch.mock.calls).toEqual([['match', 'pair']])
  expect(startBotMatch).not.toHaveBeenCalled()
  expect(second.onEnd.mock.calls).toEqual([[undefined]])
})

test('joining another match ends the search at every stage', async () => {
  const waiting = search()
  await pass(1)
  tellOfNewMatch()
  expect(waiting.onEnd.mock.calls).toEqual([[undefined]])
  expect(mockCloud.removeMatchMakingForce).toHaveBeenCalledTimes(1)
  await pass(20)
  expect(startBotMatch).not.toHaveBeenCalled()

  // The bot's match is just being made.
  jest.mocked(startBotMatch).mockReturnValueOnce(new Promise(() => {}))
  search()
  await pass(7)
  const isWanted = jest.mocked(startBotMatch).mock.lastCall?.[2]
  tellOfNewMatch()
  expect(isWanted?.()).toBe(false)

  // Joining the match of an opponent who has found the user.
  let enter = (_: object) => {}
  mockJoin.mockReturnValueOnce(new Promise((resolve) => (enter = resolve)))
  search()
  await pass(1)
  const [, takeEntry] = mockCloud.addMatchMakingHandler.mock.lastCall ?? []
  takeEntry({ val: () => ({ connected: true, matchID: 'match', eventPairKey: 'pair' }) })
  await pass(1)
  tellOfNewMatch()
  enter({})
  await pass(1)
  expect(mockCloud.setMatchDeclined).toHaveBeenCalledWith('match')
  expect(navigateToMatch).not.toHaveBeenCalled()
})

test('a search without a connection ends, and removes the user from the queue', async () => {
  const loss = new Error('There is no connection')
  mockWhileConnected.mockRejectedValueOnce(loss)
  const { onEnd } = search()
  await pass(20)
  expect(onEnd.mock.calls).toEqual([[loss]])
  expect(mockCloud.removeMatchMakingForce).toHaveBeenCalledTimes(1)
  expect(startBotMatch).not.toHaveBeenCalled()
})

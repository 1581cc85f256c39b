import type { ApplicationStore } from '#/core/ApplicationStore'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LanguageTestModel } from './LanguageTestModel'
import { TestMatch } from './TestMatch'

const mockCloud = {
  getMatch: jest.fn(),
  matchSetPointsCollectedAndResult: jest.fn(async () => {}),
  updateMatchUserProperties: jest.fn(async () => {}),
  writeNewMatchPing: jest.fn(async () => {}),
  addMatchHandler: jest.fn(),
  addMatchPingHandler: jest.fn(),
  removeMatchHandler: jest.fn(),
  removeMatchPingHandler: jest.fn(),
}
jest.mock('#/backend/FirebaseDatabaseService', () => ({
  FirebaseDatabaseService: jest.fn(() => mockCloud),
}))
jest.mock('#/storage/LocalDatabaseService', () => ({
  LocalDatabaseService: class {
    getTargetLanguages = async () => []
  },
}))
jest.mock('./botMove', () => ({ botMove: () => true }))
const mockAppState = { turnTo: (_state: 'active' | 'background') => {} }
jest.mock('#/platform/device', () => ({
  ...jest.requireActual('#/platform/device'),
  getVolume: async () => 1,
  onAppStateChange(listener: typeof mockAppState.turnTo) {
    mockAppState.turnTo = listener
    return () => {
      mockAppState.turnTo = () => {}
    }
  },
}))

const START = 1_000_000
const languageTest = LanguageTestModel.createFromObject({ Language: 'English', Title: 'Testing', Duration: 60 })

let opened = 0
function makeTest() {
  const matchId = `test${opened++}`
  const matchService = {
    createTestMatch: jest.fn(async () => ({ matchId, eventPairKey: '' })),
    setLastPing: jest.fn(async () => {}),
    syncMatch: jest.fn(async (_: string, match: unknown) => match),
  }
  const logger = { logWarning: jest.fn(), logEvent: jest.fn(), logDuzuDuverEvent: jest.fn(async () => {}) }
  const store = {
    user: { getId: () => 1, getOnboardingTimestamp: () => 0 },
    isConnected: true,
    downloader: { downloadTestingContent: async () => {} },
    matchService,
    logger,
  } as unknown as ApplicationStore
  const side = (userID: string) => ({ userID, userName: userID, score: 0, errors: 0, userDeviceStartTime: START })
  const record = { homeUser: side('anna'), guestUser: side('0'), serverStartTime: START }
  mockCloud.getMatch.mockResolvedValueOnce(record)
  const giveUp = jest.fn()
  const game = new TestMatch(store, languageTest, () => {}, giveUp)
  return { game, giveUp, matchId, record, logger, ...matchService }
}

beforeEach(() => {
  jest.clearAllMocks()
  jest.useFakeTimers({ now: START, doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask'] })
})
afterEach(() => jest.useRealTimers())

test('a placement test goes through its phases, while its bot scores every two seconds', async () => {
  const { game, matchId, setLastPing, syncMatch, logger } = makeTest()
  jest.setSystemTime(START + 1)
  await game.open()
  expect(game.phase).toBe('getReady')
  // The countdown knows how long it took until here.
  expect(game.view.now).toBe(START + 1)
  await jest.advanceTimersByTimeAsync(5400)
  expect(game.phase).toBe('play')
  expect(setLastPing.mock.calls).toEqual([
    [matchId, 'homeUser'],
    [matchId, 'guestUser'],
  ])
  await jest.advanceTimersByTimeAsync(59_000)
  expect(game.view.match.getGuestUser().getScore()).toBe(29)
  expect(mockCloud.matchSetPointsCollectedAndResult).not.toHaveBeenCalled()

  await jest.advanceTimersByTimeAsync(5000)
  expect(game.phase).toBe('result')
  expect(mockCloud.matchSetPointsCollectedAndResult.mock.calls).toEqual([[matchId, 'guestUser', 3]])
  expect(syncMatch).toHaveBeenCalledTimes(1)
  expect(logger.logEvent).toHaveBeenCalledTimes(1)
  // The learner's side waits on the device for its time, and by then needs a bot that has ended.
  const copy = await new AsyncStorageService().getAsyncDuzuduver(1, matchId)
  expect(copy).toMatchObject({ guestUser: { score: 29, collectedPoints: true, result: 3 } })
  game.close()
})

test('a placement test ends for both sides after its last question', async () => {
  const { game, matchId, syncMatch } = makeTest()
  await game.open()
  await jest.advanceTimersByTimeAsync(20_000)
  const score = game.view.match.getGuestUser().getScore()
  game.end()
  expect(game.phase).toBe('result')
  await jest.advanceTimersByTimeAsync(5000)
  expect(game.view.match.getGuestUser().getScore()).toBe(score)
  expect(mockCloud.matchSetPointsCollectedAndResult.mock.calls).toEqual([[matchId, 'guestUser', 3]])
  expect(syncMatch).toHaveBeenCalledTimes(1)
  game.close()
})

test.each([
  ['runs on', true],
  ['is paused', false],
])(
  'a placement test that ran out in the background gives no result, whether the app %s meanwhile',
  async (_, runsOn) => {
    const { game, giveUp, syncMatch } = makeTest()
    await game.open()
    await jest.advanceTimersByTimeAsync(10_000)
    mockAppState.turnTo('background')
    await jest.advanceTimersByTimeAsync(20_000)
    mockAppState.turnTo('active')
    await jest.advanceTimersByTimeAsync(1000)
    expect([game.phase, giveUp.mock.calls]).toEqual(['play', []])

    mockAppState.turnTo('background')
    if (runsOn) await jest.advanceTimersByTimeAsync(60_000)
    else jest.spyOn(performance, 'now').mockReturnValue(performance.now() + 60_000)
    mockAppState.turnTo('active')
    await jest.advanceTimersByTimeAsync(1000)
    expect([game.phase, giveUp.mock.calls, syncMatch.mock.calls]).toEqual(['play', [[]], []])
  },
)

test('a placement test keeps the device’s scores if the cloud has others', async () => {
  const { game, matchId, record } = makeTest()
  await game.open()
  game.addScore()
  game.addScore('guestUser')
  mockCloud.updateMatchUserProperties.mockClear()
  game.handleMatchUpdate({ val: () => ({ ...record, guestUser: { ...record.guestUser, score: 9 } }) })
  expect(mockCloud.updateMatchUserProperties.mock.calls).toEqual([[matchId, 'homeUser', 1, 0, 0, '']])
  expect(game.view.match.getGuestUser().getScore()).toBe(1)
  game.close()
})

test('a placement test that isn’t created in time is given up, and doesn’t start later', async () => {
  const { game, matchId, createTestMatch } = makeTest()
  let create = (_: { matchId: string; eventPairKey: string }) => {}
  createTestMatch.mockReturnValueOnce(new Promise((resolve) => (create = resolve)))
  const opening = game.open().then(
    () => 'open',
    () => 'given up',
  )
  await jest.advanceTimersByTimeAsync(10_100)
  expect(await opening).toBe('given up')
  create({ matchId, eventPairKey: '' })
  await jest.advanceTimersByTimeAsync(1000)
  expect(game.phase).toBe('loading')
  expect(mockCloud.addMatchHandler).not.toHaveBeenCalled()
  game.close()
})

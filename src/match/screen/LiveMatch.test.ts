import type { ApplicationStore } from '#/core/ApplicationStore'
import { isBusy } from '#/core/busy'
import { GameConstants } from '#/core/GameConstants'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LiveMatch } from './LiveMatch'
import { phaseOf } from './phases'

const { STATE } = GameConstants

const mockCloud = {
  getMatch: jest.fn(),
  getFriends: jest.fn(async () => ({ friend: {} })),
  getServerTimeOffset: jest.fn(async () => 3000),
  getNotificationTokens: jest.fn(async () => ({ tokens: null, locale: null })),
  addDuzuDuverInvite: jest.fn(async () => {}),
  matchSetUserReady: jest.fn(async () => {}),
  setMatchDeclined: jest.fn(async () => true),
  getMatchWithPing: jest.fn(),
  renewConnection: jest.fn(async () => {}),
  matchSetUserDeviceStartTime: jest.fn(async () => {}),
  matchSetPointsCollectedAndResult: jest.fn(async () => {}),
  writeNewMatchPing: jest.fn(async () => {}),
  addMatchHandler: jest.fn(),
  addMatchPingHandler: jest.fn(),
  removeMatchHandler: jest.fn(),
  removeMatchPingHandler: jest.fn(),
  followCloudTime: jest.fn((_: (time: number) => void) => () => {}),
}
const mockSendCounts = jest.fn(async (..._: unknown[]) => {})
jest.mock('#/backend/FirebaseDatabaseService', () => ({
  FirebaseDatabaseService: jest.fn(() => ({ ...mockCloud, updateMatchUserProperties: mockSendCounts })),
}))
jest.mock('../questionSet', () => ({ loadQuestions: async () => [] }))

const player = (userID: string, others = {}) => ({
  userID,
  userName: userID,
  score: 0,
  errors: 0,
  ready: false,
  ...others,
})
const makeRecord = ({ home, guest, ...others }: Record<string, unknown> = {}) => ({
  eventPairKey: 'pair',
  homeUser: player('anna', home as object),
  guestUser: player('ben', guest as object),
  ...others,
})
const copyOf = (matchID: string) => new AsyncStorageService().getAsyncDuzuduver(1, matchID)

let opened = 0
async function openMatch(record: object | null, settle = jest.fn(async () => true)) {
  const writes = { setLastPing: jest.fn(), writeEvent: jest.fn(), syncLater: jest.fn(), syncMatch: jest.fn() }
  const logger = { logWarning: jest.fn(), logDuzuDuverEvent: jest.fn(async () => {}) }
  const nothing = () => {}
  const store = {
    user: { getId: () => 1, getFirebaseId: () => 'anna', getOnboardingTimestamp: () => 0 },
    matchService: Object.fromEntries(Object.entries(writes).map(([name, mock]) => [name, mock.mockResolvedValue({})])),
    logger,
    isConnected: true,
    friends: { ben: {} },
    setRunningMatchId: nothing,
    setInMatchCenter: nothing,
    setInDuzuduver: nothing,
    clearRunningMatchId: nothing,
    removeInMatchInviteHandler: nothing,
  } as unknown as ApplicationStore
  const matchID = `match${opened++}`
  mockCloud.getMatch.mockResolvedValueOnce(record)
  const live = new LiveMatch(store, { matchID, eventPairKey: 'pair' }, nothing, settle)
  await live.open()
  const tell = async (told: object) => {
    await live.handleMatchUpdate({ val: () => told })
  }
  const ping = (pings: object) => mockCloud.addMatchPingHandler.mock.calls.at(-1)?.[1]({ val: () => pings })
  return { live, matchID, tell, ping, settle, logger, ...writes }
}

beforeEach(() => {
  jest.useFakeTimers({ now: 1_000_000, doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask'] })
  jest.clearAllMocks()
})
afterEach(() => jest.useRealTimers())

const ready = { ready: true }
const started = { home: ready, guest: ready, serverStartTime: 1_003_000 }

test('a match starts at the cloud’s time, converted to the device’s clock, and reports it once', async () => {
  const { live, tell, logger } = await openMatch(makeRecord())
  live.userReady()
  // A second update may come while the clocks are compared.
  await Promise.all([tell(makeRecord(started)), tell(makeRecord(started))])
  expect(live.ownSide.getUserDeviceStartTime()).toBe(1_000_000)
  expect(mockCloud.matchSetUserDeviceStartTime).toHaveBeenCalledTimes(1)
  expect(logger.logDuzuDuverEvent).toHaveBeenCalledTimes(1)
  live.close()
})

test('a user who got ready on another device can play on this one', async () => {
  const { live, tell } = await openMatch(makeRecord())
  await tell(makeRecord(started))
  expect(phaseOf(live.view.match, 'homeUser', live.view.now)).toBe('countdown')
  live.close()
})

test('the lobby makes the user count as busy only while one of the players is ready', async () => {
  const { live, tell } = await openMatch(makeRecord())
  expect(isBusy()).toBe(false)
  await tell(makeRecord({ guest: ready }))
  expect(isBusy()).toBe(true)
  await tell(makeRecord())
  expect(isBusy()).toBe(false)
  live.userReady()
  expect(isBusy()).toBe(true)
  live.close()
  expect(isBusy()).toBe(false)
})

test('an older record from the cloud doesn’t replace the score that this device has counted', async () => {
  const { live, tell, matchID } = await openMatch(makeRecord(started))
  await live.addScore()
  await live.addScore()
  mockSendCounts.mockClear()
  await tell(makeRecord({ ...started, home: { ...ready, score: 1 }, guest: { ...ready, score: 5, sticker: 7 } }))
  expect(mockSendCounts.mock.calls).toEqual([[matchID, 'homeUser', 2, 0, 0, '', false]])
  expect([live.ownSide.getScore(), live.opponent.getScore(), live.opponent.getSticker()]).toEqual([2, 5, 7])
  expect(await copyOf(matchID)).toMatchObject({ homeUser: { score: 2 }, guestUser: { score: 5 } })

  // Counts being sent come back in several updates.
  mockSendCounts.mockReturnValueOnce(new Promise(() => {}))
  for (let step = 0; step < 3; step++) await tell(makeRecord({ ...started, home: { ...ready, score: 1 } }))
  expect(mockSendCounts).toHaveBeenCalledTimes(2)
  live.close()
})

test('a score from a second window isn’t overwritten by the first one', async () => {
  const { live, tell, matchID } = await openMatch(makeRecord(started))
  await tell(makeRecord(started))
  await live.addScore()
  const playedOn = makeRecord({ ...started, home: { ...ready, score: 6, errors: 2 } })
  await new AsyncStorageService().saveAsyncDuzuduver(1, matchID, playedOn)
  await live.showAndStore()
  expect(await copyOf(matchID)).toMatchObject({ homeUser: { score: 6, errors: 2 } })
  expect(live.ownSide.getScore()).toBe(6)
  live.close()
})

test('a user who has played on another device continues with the score from there', async () => {
  const { live, tell, matchID } = await openMatch(makeRecord(started))
  await live.addScore()
  await tell(makeRecord({ ...started, home: { ...ready, score: 6, errors: 2 } }))
  await live.addScore()
  expect(mockSendCounts).toHaveBeenLastCalledWith(matchID, 'homeUser', 7, 2, 0, '', false)
  live.close()
})

test('the user stays ready when another window leaves the match', async () => {
  const { live, tell, matchID } = await openMatch(makeRecord())
  live.userReady()
  // The cloud has yet to hear of it.
  await tell(makeRecord())
  await tell(makeRecord({ home: ready }))
  expect(mockCloud.matchSetUserReady).toHaveBeenCalledTimes(1)
  await tell(makeRecord())
  expect(mockCloud.matchSetUserReady.mock.calls).toEqual(Array(2).fill([matchID, 'homeUser', true]))
  live.close()
})

test('a declined match is stored before its popup shows, and a running one ignores a decline', async () => {
  const { live, tell, matchID } = await openMatch(makeRecord())
  const store = live.saveAsyncMatch.bind(live)
  let popupWhenStored: string | undefined
  jest.spyOn(live, 'saveAsyncMatch').mockImplementation(async () => {
    await store()
    popupWhenStored = live.view.popUpType
  })
  await tell(makeRecord({ gameState: STATE.DECLINED }))
  await new Promise(setImmediate)
  expect(await copyOf(matchID)).toMatchObject({ gameState: STATE.DECLINED })
  expect([popupWhenStored, live.view.popUpType]).toEqual(['', 'checkDeclined'])
  live.close()

  const running = await openMatch(makeRecord(started))
  await running.tell(makeRecord({ ...started, gameState: STATE.DECLINED, guest: { ...ready, score: 4 } }))
  expect([running.live.view.popUpType, running.live.opponent.getScore()]).toEqual(['', 4])
  running.live.close()
})

test('leaving the lobby ends the user’s ready state, but leaving a running match doesn’t', async () => {
  const { live, tell } = await openMatch(makeRecord())
  live.userReady()
  live.noMoreReady()
  expect(mockCloud.matchSetUserReady).toHaveBeenLastCalledWith(live.params.matchID, 'homeUser', false)
  live.userReady()
  await tell(makeRecord(started))
  live.noMoreReady()
  expect(live.ownSide.isReady()).toBe(true)
  live.close()
})

test('leaving the lobby declines the match only while the opponent waits there', async () => {
  const { live, matchID, tell, syncMatch } = await openMatch(makeRecord())
  // By the cloud's clock.
  const before = (seconds: number) => Date.now() + 3000 - 1000 * seconds
  const leave = async (lastPing: number, ping: number) => {
    mockCloud.getMatchWithPing.mockResolvedValueOnce({
      match: makeRecord({ guest: { lastPing } }),
      ping: { homeUser: before(0), guestUser: ping },
    })
    await live.callOff()
    return mockCloud.setMatchDeclined.mock.calls.length
  }
  await live.saveAsyncMatch()
  expect([await leave(0, 0), await leave(before(60), before(25))]).toEqual([0, 0])
  expect(await copyOf(matchID)).toMatchObject({ eventPairKey: 'pair' })
  // The other one was ready in the same moment, and will wait for this side's end.
  mockCloud.setMatchDeclined.mockResolvedValueOnce(false)
  expect(await leave(before(60), before(5))).toBe(1)
  expect(await copyOf(matchID)).toMatchObject({ eventPairKey: 'pair' })
  expect(syncMatch).toHaveBeenLastCalledWith(matchID, live.view.match)
  expect(await leave(before(2), 0)).toBe(2)
  expect(await copyOf(matchID)).toEqual({})
  live.userReady()
  await tell(makeRecord(started))
  await live.callOff()
  expect(mockCloud.setMatchDeclined).toHaveBeenCalledTimes(2)
  live.close()
})

test('a user who was away or offline invites the opponent again', async () => {
  const { live } = await openMatch(makeRecord())
  const callsAfter = async (seconds: number) => {
    await jest.advanceTimersByTimeAsync(1000 * seconds)
    return mockCloud.addDuzuDuverInvite.mock.calls.length
  }
  expect(await callsAfter(60)).toBe(1)
  live.isAway = true
  expect(await callsAfter(60)).toBe(1)
  live.isAway = false
  expect(await callsAfter(60)).toBe(2)
  live.store.isConnected = false
  await callsAfter(60)
  live.store.isConnected = true
  expect(await callsAfter(60)).toBe(3)
  live.close()
})

test('the user doesn’t get ready while a ready opponent is gone, but as soon as they are back', async () => {
  const { live } = await openMatch(makeRecord({ guest: ready }))
  const lastSeen = (seconds: number) => ({
    match: makeRecord(),
    ping: { guestUser: Date.now() + 3000 - 1000 * seconds },
  })
  // The second look is by a new connection.
  for (const seconds of [60, 60, 1]) mockCloud.getMatchWithPing.mockResolvedValueOnce(lastSeen(seconds))
  live.userReady()
  await jest.advanceTimersByTimeAsync(3000)
  expect(mockCloud.matchSetUserReady).not.toHaveBeenCalled()
  await jest.advanceTimersByTimeAsync(1000)
  expect(mockCloud.matchSetUserReady).toHaveBeenCalledTimes(1)
  live.close()

  // The learner may go while that is looked up.
  const left = await openMatch(makeRecord({ guest: ready }))
  mockCloud.getMatchWithPing.mockResolvedValueOnce(lastSeen(1))
  left.live.userReady()
  left.live.noMoreReady()
  await jest.advanceTimersByTimeAsync(10_000)
  expect(mockCloud.matchSetUserReady).toHaveBeenLastCalledWith(left.matchID, 'homeUser', false)
  left.live.close()
})

test('a ready opponent doesn’t count as gone after the device’s clock was changed', async () => {
  const hour = 3_600_000
  for (const change of [hour, -hour]) {
    mockCloud.getMatchWithPing.mockResolvedValue({ match: makeRecord(), ping: { guestUser: Date.now() + 3000 } })
    mockCloud.renewConnection.mockImplementationOnce(async () => {
      mockCloud.getServerTimeOffset.mockResolvedValue(3000 - change)
    })
    jest.setSystemTime(Date.now() + change)
    const { live, matchID } = await openMatch(makeRecord({ guest: ready }))
    live.userReady()
    await jest.advanceTimersByTimeAsync(100)
    expect(mockCloud.matchSetUserReady).toHaveBeenLastCalledWith(matchID, 'homeUser', true)
    live.close()
    jest.setSystemTime(Date.now() - change)
    mockCloud.getServerTimeOffset.mockResolvedValue(3000)
  }
  mockCloud.getMatchWithPing.mockReset()
})

test('reopening a match sends the user’s ready state to the cloud again', async () => {
  const { live, matchID } = await openMatch(makeRecord({ home: ready }))
  await jest.advanceTimersByTimeAsync(100)
  expect(mockCloud.matchSetUserReady.mock.calls).toEqual([[matchID, 'homeUser', true]])
  live.close()
})

test('a match is settled once the opponent has played to the end, and again if that fails', async () => {
  const settle = jest.fn(async () => true).mockResolvedValueOnce(false)
  const { live, tell, ping, setLastPing } = await openMatch(makeRecord(), settle)
  live.userReady()
  await tell(makeRecord(started))
  await jest.advanceTimersByTimeAsync(3000)
  expect(setLastPing).not.toHaveBeenCalled()
  await jest.advanceTimersByTimeAsync(300)
  expect(setLastPing).toHaveBeenCalledTimes(1)

  ping({ homeUser: 0, guestUser: 1_107_000 })
  await jest.advanceTimersByTimeAsync(110_000)
  expect(settle).not.toHaveBeenCalled()
  ping({ homeUser: 0, guestUser: 1_109_000 })
  await jest.advanceTimersByTimeAsync(300)
  expect(settle).toHaveBeenCalledTimes(1)
  await jest.advanceTimersByTimeAsync(20_000)
  expect(settle).toHaveBeenCalledTimes(2)
  live.close()
})

test('the end of a match is sent at once with the last score, and then every few seconds', async () => {
  const { live, tell, ping, setLastPing } = await openMatch(makeRecord())
  live.userReady()
  await tell(makeRecord(started))
  await live.addScore()
  const toldIn = async (ms: number) => {
    mockSendCounts.mockClear()
    await jest.advanceTimersByTimeAsync(ms)
    return mockSendCounts.mock.calls.length
  }
  expect(await toldIn(105_000)).toBe(0)
  // A late ping must not look like the end.
  expect(Math.max(...setLastPing.mock.calls.map(([, , time]) => time))).toBeLessThan(1_108_000)
  expect(await toldIn(1200)).toBe(1)
  await live.addScore()
  expect(mockSendCounts).toHaveBeenLastCalledWith(live.params.matchID, 'homeUser', 1, 0, 0, '', true)
  expect(live.ownSide.getScore()).toBe(1)
  ping({ homeUser: 1_108_100, guestUser: 0 })
  expect(await toldIn(48_000)).toBe(10)
  live.close()
  expect(live.store.matchService.syncLater).toHaveBeenCalledTimes(1)
})

test('a match follows the cloud’s time, and ignores changes of the device’s clock', async () => {
  const { live, tell } = await openMatch(makeRecord())
  live.userReady()
  await tell(makeRecord(started))
  const phaseIn = async (ms: number) => {
    await jest.advanceTimersByTimeAsync(ms)
    return phaseOf(live.view.match, 'homeUser', live.view.now)
  }
  for (const change of [86_400_000, -2 * 86_400_000]) {
    jest.setSystemTime(Date.now() + change)
    expect(await phaseIn(10_000)).toBe('firstHalf')
  }
  mockCloud.followCloudTime.mock.calls[0][0](1_003_000 + 61_000)
  expect(await phaseIn(300)).toBe('secondHalf')
  live.close()
})

test('a generated opponent gets ready, plays both halves and has its result', async () => {
  const random = jest.spyOn(Math, 'random').mockReturnValue(0.99)
  const record = makeRecord({ guest: { userID: '0', userScore: 2500 } })
  const { live, tell, settle } = await openMatch(record)
  await jest.advanceTimersByTimeAsync(5000)
  expect(live.opponent.isReady()).toBe(true)
  live.userReady()
  const start = Date.now() + 3000
  await tell(makeRecord({ home: ready, guest: { userID: '0', ready: true }, serverStartTime: start }))
  await jest.advanceTimersByTimeAsync(50_000)
  const inFirstHalf = live.opponent.getScore()
  await jest.advanceTimersByTimeAsync(10_000)
  expect([inFirstHalf, live.opponent.getScore()]).toEqual([22, 22])
  await jest.advanceTimersByTimeAsync(46_000)
  expect(live.opponent.getScore()).toBe(44)
  expect(live.opponent.getResult()).toBe(GameConstants.RESULTS.WON)
  expect(settle).toHaveBeenCalledTimes(1)
  random.mockRestore()
  live.close()
})

test('opening a match reports a deleted one at once, and a silent cloud after ten seconds', async () => {
  const { live } = await openMatch(null)
  expect(live.view).toMatchObject({ missing: 'match', loading: true })
  live.close()
  mockCloud.getMatch.mockReturnValueOnce(new Promise(() => {}))
  const waiting = new LiveMatch(live.store, { matchID: 'silent', eventPairKey: '' }, () => {}, jest.fn())
  void waiting.open()
  await jest.advanceTimersByTimeAsync(9900)
  expect(waiting.view.missing).toBeUndefined()
  await jest.advanceTimersByTimeAsync(200)
  expect(waiting.view.missing).toBe('connection')
  waiting.close()
})

test('reopening a finished match shows its result without a connection', async () => {
  const { live } = await openMatch(makeRecord({ ...started, home: { ...ready, collectedPoints: true, score: 7 } }))
  live.close()
  mockCloud.getMatch.mockReturnValue(new Promise(() => {}))
  const again = new LiveMatch(live.store, live.params, () => {}, jest.fn())
  await again.open()
  expect([again.view.loading, again.ownSide.getScore()]).toEqual([false, 7])
  again.close()
})

test('a reaction counts as news only if it comes while the match is open', async () => {
  const recordWith = (emojiName: string) =>
    makeRecord({ ...started, home: { ...ready, collectedPoints: true }, guest: { ...ready, emojiName } })
  const { live, tell, writeEvent } = await openMatch(recordWith('smiley'))
  for (const emojiName of ['heart', 'tada']) await tell(recordWith(emojiName))
  expect(writeEvent.mock.calls.map((values) => values.at(-1))).toEqual([false, false, true])
  live.close()
})

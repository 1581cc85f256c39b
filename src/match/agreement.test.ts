import { quickenTime } from '#/backend/testing/quickTime'
import { testPlayers } from '#/backend/testing/testPlayers'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { GameConstants } from '#/core/GameConstants'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { service as device, logger, rowsOf } from '#/storage/testing/testService'
import { startProxy } from '../../local-cloud/testProxy'
import type { LiveMatch } from './screen/LiveMatch'

jest.mock('#/platform/keyValueStore', () => jest.requireActual('#/storage/testing/deviceDouble'))
// Its patience would be that of a quick connection.
jest.mock('#/backend/sendOnlineOnly')
jest.mock('./questionSet', () => ({ loadQuestions: async () => [] }))

/** `SEEDS=500-600` plays other matches than the usual ones. */
const [first, last] = (process.env.SEEDS ?? '1-3').split('-').map(Number)
const SPEED = 50
const { MS_TIME_TO_END_MATCH, RESULTS } = GameConstants

/** The same numbers below 1 for the same seed. */
function randomOf(seed: number) {
  let state = seed * 2_654_435_761
  return () => {
    state = (Math.imul(state ^ (state >>> 15), 2_246_822_519) + 3_266_489_917) | 0
    return ((state ^ (state >>> 13)) >>> 0) / 2 ** 32
  }
}

const cloud = testPlayers()
const sleep = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))
async function until(condition: () => unknown) {
  while (!(await condition())) await sleep(300)
}
/** Nothing is left to do for the match on the player's device. */
const isDone = async (id: string, { user }: Player) =>
  !(id in ((await new AsyncStorageService().getAsyncDuzuduveres(user.getId())) ?? {}))

async function makePlayer(name: string) {
  const proxy = await startProxy(cloud.url())
  const player = await cloud.join(name, undefined, proxy.url)
  const { user, run } = player
  const { MatchService } = await import('./MatchService')
  const { LiveMatch } = await import('./screen/LiveMatch')
  const nothing = () => {}
  const store = {
    ...{
      user,
      wantedUser: user,
      logger: { ...logger, logEvent: nothing, logError: nothing, logDuzuDuverEvent: async () => {} },
    },
    ...{ isConnected: true, streaks: {}, friends: {}, _runningMatchId: '', silentMode: true },
    sponsor: { getChallenge: nothing, getSponsorID: () => 1 },
    ...{
      stateContainer: { dispatch: nothing },
      addScore: nothing,
      setUser: async () => {},
      navigateToMatch: nothing,
      requestSync: nothing,
    },
    ...{ setInMatchCenter: nothing, setInDuzuduver: nothing, removeInMatchInviteHandler: nothing },
    setRunningMatchId: (id: string) => Object.assign(store, { _runningMatchId: id }),
    clearRunningMatchId: () => Object.assign(store, { _runningMatchId: '' }),
  } as unknown as ApplicationStore
  Object.assign(store, { matchService: run(() => new MatchService(store)) })
  const settle = async (live: LiveMatch) => {
    await store.matchService.syncMatch(live.params.matchID, live.view.match).catch(nothing)
    return live.ownSide.hasCollectedPoints()
  }
  const enter = async (matchID: string) => {
    const live = run(() => new LiveMatch(store, { matchID, eventPairKey: matchID }, nothing, settle))
    await run(() => live.open())
    return live
  }
  return { ...player, proxy, store, enter, matches: store.matchService }
}
type Player = Awaited<ReturnType<typeof makePlayer>>

let players: Player[]
let backToNormal = () => {}
beforeAll(async () => {
  // The cloud's library logs each lost connection.
  jest.spyOn(console, 'warn').mockImplementation()
  players = [await makePlayer('Anna'), await makePlayer('Ben')]
  backToNormal = quickenTime(SPEED)
})
afterAll(async () => {
  backToNormal()
  for (const { proxy } of players) await proxy.close()
})
beforeEach(async () => {
  for (const { user } of players) {
    const database = `DBUser${user.getId()}`
    await device.databaseConnector.createTable('DBTindrelV2', 'User', [])
    await device.databaseConnector.insertIfNotExists('DBTindrelV2', 'User', { ID: user.getId() })
    await device.databaseConnector.createTable(database, 'Statistics', [])
    await device.databaseConnector.insertIfNotExists(database, 'Statistics', { ID: 1, Score: 0 })
  }
})

/** Answers until the end or gives up, on a connection that breaks and slows down. */
async function play({ proxy, store, run }: Player, live: LiveMatch, random: () => number) {
  const end = Date.now() + MS_TIME_TO_END_MATCH + 4000
  const pace = 500 + random() * 3000
  let leavesAt = random() < 0.2 ? Date.now() + random() * MS_TIME_TO_END_MATCH : end
  let breaks = Math.floor(random() * 4)
  let [cutAt, mendAt] = [0, 0]
  const plan = () => {
    proxy.slowDown(random() ** 2 * 2000)
    cutAt = breaks-- > 0 ? Date.now() + random() * 80_000 : Number.POSITIVE_INFINITY
    mendAt = cutAt + random() ** 2 * 120_000
  }
  plan()
  while (Date.now() < end || cutAt < Date.now()) {
    await sleep(random() * pace)
    if (Date.now() < leavesAt) void run(() => (random() < 0.7 ? live.addScore() : live.addError()))
    else if (leavesAt < end) {
      run(() => live.close())
      leavesAt = end
    }
    if (Date.now() > mendAt) {
      proxy.mend()
      store.isConnected = true
      plan()
    } else if (Date.now() > cutAt) {
      proxy.cut()
      store.isConnected = random() < 0.5
    }
  }
}

interface Side {
  score: number
  result: number
}
const totalOf = async ({ user }: Player) => (await rowsOf(`DBUser${user.getId()}`, 'Statistics'))[0].Score as number

test.each(Array.from({ length: last - first + 1 }, (_, index) => first + index))(
  'both sides agree on a match over broken connections: seed %i',
  async (seed) => {
    const [anna, ben] = players
    const random = randomOf(seed)
    const course = UserLanguageModel.createFromParams(1, 'Deutsch', 'Beginner', 0, 0)
    const pairKey = `pair${seed}`
    const id = await anna.run(() => anna.matches.createDuzuDuver(pairKey, anna.user, course))
    await ben.run(() => ben.matches.joinMatchAfterInvite(id, pairKey, ben.user, course))
    const screens = [await anna.enter(id), await ben.enter(id)]
    for (const [index, live] of screens.entries()) players[index].run(() => live.userReady())
    const { proxy } = players[seed % 2]
    setTimeout(proxy.cut, random() * 1000)
    setTimeout(proxy.mend, 5000)
    await until(() => screens.every((live) => live.ownSide.getUserDeviceStartTime()))
    await Promise.all(players.map((player, index) => play(player, screens[index], randomOf(seed * 2 + index))))

    await until(async () => (await isDone(id, anna)) && (await isDone(id, ben)))
    for (const [index, live] of screens.entries()) players[index].run(() => live.close())
    const { homeUser, guestUser } = cloud.read(`duzuDuveres/${id}/match`) as Record<string, Side>
    const score = `${homeUser.score}:${guestUser.score}`
    const inHistories = players.map((player) => cloud.read(`userMatches/${player.id}/${id}`))
    const { LOST, TIE, WON } = RESULTS
    const opposite = { [LOST]: WON, [TIE]: TIE, [WON]: LOST }[homeUser.result]
    expect(inHistories).toMatchObject([
      { score, result: homeUser.result },
      { score, result: opposite },
    ])
    expect(guestUser.result).toBe(opposite)
    const points = [homeUser, guestUser].map((side) => (side.result === WON ? 2 : 1) * side.score)
    expect(await Promise.all(players.map(totalOf))).toEqual(points)
  },
)

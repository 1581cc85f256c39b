import { testPlayers } from '#/backend/testing/testPlayers'
import { monthKey } from '#/basics/monthKey'
import { TimeoutHelper } from '#/basics/TimeoutHelper'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { GameConstants } from '#/core/GameConstants'
import { MatchModel } from '#/core/records/MatchModel'
import { MatchUserModel } from '#/core/records/MatchUserModel'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { service as device, logger, rowsOf } from '#/storage/testing/testService'
import { pointsOf, resultOf } from './settling'

jest.mock('#/platform/keyValueStore', () => jest.requireActual('#/storage/testing/deviceDouble'))

const { LOST, TIE, WON } = GameConstants.RESULTS
const { DECLINED } = GameConstants.STATE
const OVER = Date.now() - GameConstants.MS_TIME_TO_END_MATCH - 5000
const copies = new AsyncStorageService()

const cloud = testPlayers()
type Player = Awaited<ReturnType<typeof cloud.join>>
let anna: Player
let ben: Player
beforeAll(async () => {
  ;[anna, ben] = [await cloud.join('Anna'), await cloud.join('Ben')]
})

let matches = 0
/** As both devices have left it: each knows its own score, and the cloud lacks Anna's last point. */
async function playMatch({
  pings = { homeUser: Date.now(), guestUser: Date.now() },
  ...others
}: Record<string, unknown> = {}) {
  const id = `match${matches++}`
  const side = ({ user }: Player, score: number) => ({
    ...MatchUserModel.serialize(new MatchUserModel()),
    ...{ userID: user.getFirebaseId(), userName: user.getName(), score, userDeviceStartTime: OVER },
  })
  const match = {
    homeUser: side(anna, 6),
    guestUser: side(ben, 5),
    serverStartTime: OVER,
    eventPairKey: id,
    version: 2,
  }
  cloud.write(`duzuDuveres/${id}`, { match, ping: pings })
  await copies.saveAsyncDuzuduver(anna.user.getId(), id, {
    ...match,
    homeUser: side(anna, 7),
    guestUser: side(ben, 2),
    ...others,
  })
  await copies.saveAsyncDuzuduver(ben.user.getId(), id, { ...match, homeUser: side(anna, 1), ...others })
  return id
}

async function openApp({ user, run }: Player, others: object = {}) {
  const { MatchService } = await import('./MatchService')
  const database = `DBUser${user.getId()}`
  await device.databaseConnector.createTable('DBTindrelV2', 'User', [])
  await device.databaseConnector.insertIfNotExists('DBTindrelV2', 'User', { ID: user.getId() })
  await device.databaseConnector.createTable(database, 'Statistics', [])
  await device.databaseConnector.insertIfNotExists(database, 'Statistics', { ID: 1, Score: 0 })
  const store = {
    ...{
      user,
      wantedUser: user,
      logger: { ...logger, logEvent: jest.fn() },
      isConnected: true,
      streaks: {},
      friends: {},
      sponsor: { getChallenge: () => undefined },
    },
    ...{
      stateContainer: { dispatch: jest.fn() },
      addScore: jest.fn(),
      requestSync: jest.fn(async () => {}),
      ...others,
    },
  } as unknown as ApplicationStore
  const matchService = run(() => new MatchService(store))
  return { store, matchService, syncMatches: () => run(() => matchService.syncMatches()) }
}

const copyOf = ({ user }: Player, id: string) => copies.getAsyncDuzuduver(user.getId(), id)
const totalsOf = async ({ user }: Player) => {
  const [{ Score, MatchesPlayed }] = await rowsOf(`DBUser${user.getId()}`, 'Statistics')
  return [Score, MatchesPlayed]
}
const until = async (condition: () => unknown) => {
  while (!(await condition())) await new Promise((resolve) => setTimeout(resolve, 5))
}
const isKept = async ({ user }: Player, id: string) => id in ((await copies.getAsyncDuzuduveres(user.getId())) ?? {})
const isForgotten = (player: Player, id: string) => until(async () => !(await isKept(player, id)))

test('with equal scores, the player with fewer errors wins, and a winner’s score is doubled', () => {
  const side = (score: number, errors: number) => MatchUserModel.createFromObject({ score, errors })
  const cases = [
    [side(5, 9), side(4, 0), WON, 10],
    [side(4, 0), side(5, 9), LOST, 4],
    [side(5, 1), side(5, 2), WON, 10],
    [side(5, 2), side(5, 1), LOST, 5],
    [side(5, 1), side(5, 1), TIE, 5],
  ] as const
  for (const [own, opponent, result, points] of cases)
    expect([resultOf(own, opponent), pointsOf(own, result)]).toEqual([result, points])
})

test('two devices agree on a match, and count it once, even if two screens settle it', async () => {
  const { timeout } = TimeoutHelper
  jest.spyOn(TimeoutHelper, 'timeout').mockImplementation((ms) => timeout(ms / 10))
  const id = await playMatch()
  cloud.write(`friends/${anna.id}/${ben.id}`, { name: 'Ben', character: '', score: 1 })
  const [home, guest] = [await openApp(anna), await openApp(ben)]
  const onScreen = MatchModel.createFromObject(await copyOf(anna, id))
  await Promise.all([home.syncMatches(), anna.run(() => home.matchService.syncMatch(id, onScreen))])
  await guest.syncMatches()
  await Promise.all([isForgotten(anna, id), isForgotten(ben, id)])

  expect(home.store.requestSync).toHaveBeenCalled()
  expect([onScreen.getHomeUser().getResult(), onScreen.getHomeUser().getPointsToCollect()]).toEqual([WON, 14])
  expect(await Promise.all([totalsOf(anna), totalsOf(ben)])).toEqual([
    [14, 1],
    [5, 1],
  ])
  expect(cloud.read(`duzuDuveres/${id}/match`)).toMatchObject({
    homeUser: { score: 7, result: WON, collectedPoints: true },
    guestUser: { score: 5, result: LOST, collectedPoints: true },
  })
  await until(() => cloud.read(`userMatches/${ben.id}/${id}`))
  // It counts for the day on which it was played.
  expect(cloud.read(`userMatches/${anna.id}/${id}`)).toMatchObject({ score: '7:5', result: WON, time: OVER })
  expect(cloud.read(`userMatches/${ben.id}/${id}`)).toMatchObject({ score: '7:5', result: LOST, time: OVER })
  expect(cloud.read(`duzuDuverStreaks/${anna.id}/${ben.id}`)).toMatchObject({ lastTimePlayedDate: OVER })
  // In the profile that Anna sees of her friend.
  expect(cloud.read(`friendsEvents/${anna.id}`)).toMatchObject({ [ben.id]: { [id]: { event: { PairKey: id } } } })
  // Neither of them has ever looked at the month's challenge.
  const standings = cloud.read(`challengeLeagues/${AppConfig.DEFAULT_CHALLENGE_KEY}/${monthKey(Date.now())}/info`)
  expect(standings).toMatchObject({ [anna.id]: { score: 14, name: 'Anna' }, [ben.id]: { score: 5 } })
})

test.each([
  ['window', 6, 7],
  ['device', 9, 9],
])('settling a match in an idle window counts the points scored in another %s', async (_, inCloud, score) => {
  const id = await playMatch()
  cloud.write(`duzuDuveres/${id}/match/homeUser/score`, inCloud)
  const { matchService } = await openApp(anna)
  const idle = MatchModel.createFromObject(await copyOf(anna, id))
  idle.getHomeUser().setScore(2)
  await anna.run(() => matchService.syncMatch(id, idle))
  await isForgotten(anna, id)
  expect(await totalsOf(anna)).toEqual([2 * score, 1])
  expect(cloud.read(`duzuDuveres/${id}/match/homeUser`)).toMatchObject({ score, result: WON })
})

test('a match that another device of the user books adds no points on this one', async () => {
  const id = await playMatch()
  cloud.write(`duzuDuveres/${id}/match/homeUser/bookedBy`, 'tablet')
  const { matchService } = await openApp(anna)
  const onScreen = MatchModel.createFromObject(await copyOf(anna, id))
  await anna.run(() => matchService.syncMatch(id, onScreen))
  expect([onScreen.getHomeUser().getResult(), onScreen.getHomeUser().getPointsToCollect()]).toEqual([WON, 14])
  expect(await totalsOf(anna)).toEqual([0, undefined])
  expect(await isKept(anna, id)).toBe(false)
})

test('a friend request after a match contains the sender’s new total score', async () => {
  const id = await playMatch()
  const { store, syncMatches } = await openApp(anna, { sponsor: { getChallenge: () => {}, getSponsorID: () => 1 } })
  await syncMatches()
  await isForgotten(anna, id)
  const { sendFriendRequest } = await import('#/people/friendship')
  await anna.run(() => sendFriendRequest(store, { id: ben.id, isRandomFriend: true }))
  const [request] = Object.values(cloud.read(`foreignEvents/${ben.id}`) as object)
  expect(JSON.stringify(request)).toMatch(/"score\W+14\b/)
})

test('a match counts even if the cloud refuses it, and the next start uploads it without counting it again', async () => {
  const id = await playMatch()
  const { matchService, syncMatches } = await openApp(anna)
  const { firebaseDatabaseService: service } = matchService
  const refuse = async () => {
    throw new Error('refused')
  }
  const refused = [
    jest.spyOn(service, 'claimPoints').mockImplementation(refuse),
    jest.spyOn(service, 'matchSetPointsCollectedAndResult').mockImplementation(refuse),
    jest.spyOn(service, 'saveUserMatch').mockImplementation(refuse),
  ]
  const last = jest.spyOn(service, 'addToChallengeLeague')
  await syncMatches()
  await until(() => last.mock.calls.length)
  expect(await totalsOf(anna)).toEqual([14, 1])
  expect(await copyOf(anna, id)).toMatchObject({ homeUser: { collectedPoints: true, result: WON } })

  for (const mock of refused) mock.mockRestore()
  await syncMatches()
  await isForgotten(anna, id)
  expect(cloud.read(`userMatches/${anna.id}/${id}`)).toMatchObject({ score: '7:5' })
  expect(await totalsOf(anna)).toEqual([14, 1])
})

test('a user who leaves while matches are settled keeps their points, and the next user gets none', async () => {
  const [id, later] = [await playMatch(), await playMatch()]
  await openApp(ben)
  const { store, matchService, syncMatches } = await openApp(anna)
  const { firebaseDatabaseService: cloud } = matchService
  const read = cloud.getMatchWithPing
  jest.spyOn(cloud, 'getMatchWithPing').mockImplementation((matchId) => {
    store.wantedUser = ben.user
    return read.call(cloud, matchId)
  })
  await syncMatches()
  await isForgotten(anna, id)
  expect([await totalsOf(anna), await totalsOf(ben)]).toEqual([
    [14, 1],
    [0, undefined],
  ])
  expect(await isKept(anna, later)).toBe(true)
  expect(store.addScore).not.toHaveBeenCalled()
})

test('a match that began just after the app was closed is settled', async () => {
  const id = await playMatch()
  const { homeUser } = (await copyOf(anna, id)) as { homeUser: object }
  const before = { serverStartTime: null, homeUser: { ...homeUser, ready: true, userDeviceStartTime: null } }
  await copies.saveAsyncDuzuduver(anna.user.getId(), id, { ...(await copyOf(anna, id)), ...before })
  await (await openApp(anna)).syncMatches()
  await isForgotten(anna, id)
  expect(cloud.read(`duzuDuveres/${id}/match/homeUser`)).toMatchObject({ result: WON })
})

test('syncMatches waits for the opponent’s end and a connection, and forgets declined and deleted matches', async () => {
  const early = await playMatch({ pings: { homeUser: Date.now(), guestUser: OVER + 1000 } })
  const [declined, gone] = [await playMatch({ gameState: DECLINED, serverStartTime: null }), await playMatch()]
  cloud.write(`duzuDuveres/${gone}`, null)
  const { syncMatches } = await openApp(anna)
  const offline = await openApp(anna, { isConnected: false })
  await offline.syncMatches()
  const areKept = () => Promise.all([early, declined, gone].map((id) => isKept(anna, id)))
  expect(await areKept()).toEqual([true, true, true])

  await syncMatches()
  expect(await areKept()).toEqual([true, false, false])
  expect(await copyOf(anna, early)).toMatchObject({ homeUser: { score: 7 }, guestUser: { score: 5 } })
  expect(await totalsOf(anna)).toEqual([0, undefined])
  const [entry] = await rowsOf(`DBEvents${anna.user.getId()}`, 'Events')
  expect(JSON.stringify(entry)).toMatch(/"mode\W+20\b/)

  cloud.write(`duzuDuveres/${early}/ping/guestUser`, Date.now())
  await syncMatches()
  await isForgotten(anna, early)
  expect(await totalsOf(anna)).toEqual([14, 1])
})

test('syncLater sets no timer longer than `setTimeout` allows, however long the opponent stays away', async () => {
  const { matchService } = await openApp(anna)
  const own = { userID: anna.user.getFirebaseId(), userDeviceStartTime: Date.now() - 365 * 86_400_000 }
  const timer = jest.spyOn(globalThis, 'setTimeout').mockReturnValue(0 as never)
  matchService.syncLater('old', MatchModel.createFromObject({ homeUser: own }))
  const [, pause] = timer.mock.lastCall ?? []
  timer.mockRestore()
  expect(pause).toBeGreaterThan(0)
  expect(pause).toBeLessThan(2 ** 31)
})

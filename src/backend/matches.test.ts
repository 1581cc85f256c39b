import { AppConfig } from '#/core/AppConfig'
import { GameConstants, type PlayerType } from '#/core/GameConstants'
import { MatchUserModel } from '#/core/records/MatchUserModel'
import type { UserModel } from '#/core/records/UserModel'
import { startProxy } from '../../local-cloud/testProxy'
import { testPlayers } from './testing/testPlayers'

jest.mock('#/platform/credentials')

const { GUEST_USER: guest, HOME_USER: home } = GameConstants.PLAYER_TYPE
const cloud = testPlayers()
type Player = Awaited<ReturnType<typeof cloud.join>>
let anna: Player
let ben: Player
let cleo: Player
beforeAll(async () => {
  ;[anna, ben, cleo] = [await cloud.join('Anna'), await cloud.join('Ben'), await cloud.join('Cleo')]
})

const sideOf = (user: UserModel, id = user.getFirebaseId()) => {
  const side = new MatchUserModel()
  side.setUserId(id)
  side.setUserName(user.getName())
  return side
}
const open = async () => (await anna.service.createDuzuDuver(1, sideOf(anna.user), 'pair')).key
const join = (match: string, { service, user }: Player) => service.joinDuzuDuver(match, user.getId(), sideOf(user))
const until = async (condition: () => boolean) => {
  while (!condition()) await new Promise((resolve) => setTimeout(resolve, 2))
}
const rounds = Array.from({ length: 50 }, (_, round) => round)
const isTaken = { message: 'Another user already joined the match. Please choose another match.' }
const isLeft = { message: 'The host of the game already left. Please choose another match.' }

describe('a match', () => {
  it('has one guest, however many want to join at once', async () => {
    for (const _ of rounds) {
      const match = await open()
      const joined = await Promise.allSettled([join(match, ben), join(match, cleo)])
      const winner = joined[0].status === 'fulfilled' ? ben : cleo
      expect(joined.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected'])
      expect(await anna.service.getMatch(match)).toMatchObject({ guestUser: { userID: winner.id } })
    }
  })

  it('lets its guest rejoin until it is closed, and rejects a third player', async () => {
    const match = await open()
    expect(cloud.read(`duzuDuveres/${match}`)).toEqual({
      ping: { homeUser: 0, guestUser: 0 },
      match: { homeUser: expect.objectContaining({ userID: anna.id }), eventPairKey: 'pair', version: 2 },
    })
    // Who opens the link to the own match leaves the place to others.
    expect(await join(match, anna)).not.toHaveProperty('guestUser')
    await join(match, ben)
    await ben.service.updateMatchUserProperties(match, guest, 7, 0, 0, '')
    // It was sent before, over a connection that was broken.
    await ben.service.updateMatchUserProperties(match, guest, 6, 0, 0, '')
    expect(await join(match, ben)).toMatchObject({ guestUser: { score: 7 } })
    await expect(join(match, cleo)).rejects.toMatchObject(isTaken)
    cloud.write(`duzuDuveres/${match}/match/gameState`, GameConstants.STATE.CLOSED)
    await expect(join(match, ben)).rejects.toMatchObject(isLeft)
    await expect(join('none', ben)).rejects.toMatchObject(isLeft)
  })

  it('begins once, when the second side is ready', async () => {
    const match = await open()
    const stored = (place = '') => cloud.read(`duzuDuveres/${match}/match${place}`)
    const ready = ({ service }: Player, side: PlayerType, value = true) => service.matchSetUserReady(match, side, value)
    await ready(anna, guest)
    expect(stored('/guestUser')).toBeNull()
    await join(match, ben)
    await ready(anna, home)
    await ready(anna, home, false)
    await ready(ben, guest)
    expect(stored('/serverStartTime')).toBeNull()
    await ready(anna, home)
    const serverStartTime = stored('/serverStartTime')
    expect(serverStartTime).toEqual(expect.any(Number))
    await ready(ben, guest, false)
    expect(stored()).toMatchObject({ serverStartTime, homeUser: { ready: true }, guestUser: { ready: true } })

    const sides = [sideOf(anna.user), sideOf(ben.user, '0')] as const
    const { key } = await anna.service.createTestMatch(1, ...sides, 'pair')
    expect(await anna.service.getMatch(key)).toHaveProperty('serverStartTime')

    await ben.service.setMatchDeclined(match)
    expect(stored('/gameState')).toBeNull()
    const declined = await open()
    await ben.service.setMatchDeclined(declined)
    expect(cloud.read(`duzuDuveres/${declined}/match/gameState`)).toBe(GameConstants.STATE.DECLINED)
  })

  it('lets matchSetUserReady finish during play, though every answer changes the record', async () => {
    const { key: match } = await anna.service.createTestMatch(1, sideOf(anna.user), sideOf(ben.user), 'pair')
    let score = 0
    const answers = setInterval(() => cloud.write(`duzuDuveres/${match}/match/guestUser/score`, ++score))
    await anna.service.matchSetUserReady(match, home, true).finally(() => clearInterval(answers))
  })

  it('either begins or is called off when one player leaves just as the other is ready', async () => {
    for (const round of rounds.slice(0, 10)) {
      const match = await open()
      await join(match, ben)
      await anna.service.matchSetUserReady(match, home, true)
      const ready = ben.service.matchSetUserReady(match, guest, true)
      await new Promise((resolve) => setTimeout(resolve, 2 * round))
      const isCalledOff = await anna.service.setMatchDeclined(match)
      await ready
      expect(cloud.read(`duzuDuveres/${match}/match/serverStartTime`) === null).toBe(isCalledOff)
    }
  })

  it('begins when the player and a bot get ready at the same time, and the player stays online', async () => {
    const match = await open()
    const online = () => cloud.read(`users/${anna.id}/user/Online`)
    await anna.service.joinDuzuDuver(match, 0, sideOf(ben.user, '0'))
    await anna.service.setUserOnline(anna.id, AppConfig.USER_STATUS.IN_MATCH, 'device')
    // A count of the match before is still on its way when the first call takes a new connection.
    const counted = anna.service.addStreak(anna.id, ben.id, 'Ben')
    await Promise.all([home, guest].map((side) => anna.service.matchSetUserReady(match, side, true)))
    await counted
    expect(await anna.service.getMatch(match)).toHaveProperty('serverStartTime')
    await until(() => online() === AppConfig.USER_STATUS.IN_MATCH)
    expect(await join(match, cleo)).toMatchObject({ guestUser: { userID: '0' } })
  })

  it('stores the changes of each side, and none for a side that nobody has taken', async () => {
    const match = await open()
    const { service } = anna
    await service.updateMatchUserProperties(match, guest, 3, 0, 0, '')
    await service.changeDuzuDuverUserCourse(match, guest, 'English', 'B1')
    await service.changeDuzuDuverUserCourse(match, home, 'English', 'B1')
    // Who comes in counts as present before the first point.
    await service.updateMatchUserProperties(match, home, 0, 0, 0, '')
    expect(await service.getMatch(match)).toMatchObject({ homeUser: { lastPing: expect.any(Number) } })
    await service.updateMatchUserProperties(match, home, 5, 2, 9, 'smiley')
    // Another window, which knows of fewer points and more errors.
    await service.updateMatchUserProperties(match, home, 1, 4, 0, '')
    await service.matchSetPointsCollectedAndResult(match, home, GameConstants.RESULTS.WON)
    await service.writeNewMatchPing(match, home)
    expect(await service.getMatchWithPing(match)).toEqual({
      ping: { homeUser: expect.any(Number), guestUser: 0 },
      match: {
        eventPairKey: 'pair',
        version: 2,
        homeUser: expect.objectContaining({
          userName: 'Anna',
          language: 'English',
          title: 'B1',
          score: 5,
          errors: 4,
          sticker: 9,
          emojiName: 'smiley',
          collectedPoints: true,
          result: GameConstants.RESULTS.WON,
          lastPing: expect.any(Number),
        }),
      },
    })
  })

  it('causes no endless writes when a device sends a score again as long as the record lacks it', async () => {
    const match = await open()
    const { service } = anna
    let [score, told] = [0, 0]
    const tell = async () => {
      if (++told < 20) await service.updateMatchUserProperties(match, home, score, 0, 0, '')
    }
    service.addMatchHandler(match, (snapshot) => {
      if ((snapshot.val() as { homeUser: { score: number } }).homeUser.score < score) void tell()
    })
    await service.getMatch(match)
    // Phones are slow: no two steps happen in the same millisecond.
    let time = Date.now()
    const clock = jest.spyOn(Date, 'now').mockImplementation(() => ++time)
    score = 1
    await Promise.all([tell(), tell()])
    clock.mockRestore()
    service.removeMatchHandler(match)
    expect(told).toBe(2)
  })

  it('has a side’s last score before the ping that marks its end, even on a slow connection', async () => {
    const proxy = await startProxy(cloud.url())
    const { service, user } = await cloud.join('Eva', undefined, proxy.url)
    const { key: match } = await service.createDuzuDuver(1, sideOf(user), 'pair')
    const storedScore = () => cloud.read(`duzuDuveres/${match}/match/homeUser/score`)
    const scoreAtPing = new Promise((resolve) =>
      anna.service.addMatchPingHandler(match, (pings) => pings.val()?.homeUser && resolve(storedScore())),
    )
    proxy.slowDown(30)
    const count = (score: number, hasEnded = false) =>
      service.updateMatchUserProperties(match, home, score, 0, 0, '', hasEnded)
    const earlier = Promise.all([count(1), count(2)])
    const toldAtEnd = count(2, true).then(storedScore)
    await Promise.all([earlier, toldAtEnd])
    expect([await scoreAtPing, await toldAtEnd]).toEqual([2, 2])
    anna.service.removeMatchPingHandler(match)
    // Nothing that the other device doesn't wait for holds the sign up.
    const record = () => cloud.read(`duzuDuveres/${match}/match`)
    const before = record()
    await count(2, true)
    expect(record()).toEqual(before)
    await proxy.close()
  })

  it('lets only one of a player’s devices claim the points', async () => {
    const match = await open()
    const [phone, tablet] = ['phone', 'tablet'].map((device) => () => anna.service.claimPoints(match, home, device))
    const answers = await Promise.all([phone(), tablet()])
    expect([...answers].sort()).toEqual([false, true])
    // After a sudden end it is still the same one.
    expect(await Promise.all([phone(), tablet()])).toEqual(answers)
  })

  it('offers a rematch to only one of two players who ask at once, and again after five seconds', async () => {
    const match = await open()
    await join(match, ben)
    const ask = () => Promise.all([anna, ben].map(({ service }) => service.rematchAvailable(match)))
    expect((await ask()).sort()).toEqual([false, true])
    // The estimate of the cloud's clock may be wrong by a few milliseconds.
    cloud.write(`duzuDuveres/${match}/match/rematch`, Date.now() - 5100)
    expect((await ask()).sort()).toEqual([false, true])
  })
})

describe('a player who looks for an opponent', () => {
  let proxy: Awaited<ReturnType<typeof startProxy>>
  beforeAll(async () => {
    proxy = await startProxy(cloud.url())
  })
  afterAll(() => proxy.close())

  const queue = 'matchMakingV2'
  const search = ({ service, user }: Player) => service.matchMaking(user)
  const waiting = (userID: string, age: number, more = {}) => ({
    userID,
    userName: userID,
    connected: false,
    timestamp: Date.now() - age,
    ...more,
  })

  it('is found by exactly one other player, or by none after leaving the queue first', async () => {
    for (const _ of rounds) {
      cloud.write(queue, null)
      expect(await search(anna)).toEqual({ type: 'noOpponent', key: anna.id })
      const [left, ...found] = await Promise.all([anna.service.removeMatchMaking(anna.id), search(ben), search(cleo)])
      const takers = found.filter(({ key, type }) => type === 'opponentFound' && key === anna.id)
      expect(takers).toHaveLength(left.success ? 0 : 1)
      // Of those who didn't find Anna, one waits, and the other one finds that one or Anna.
      const entries = Object.values(cloud.read(queue) as Record<string, { connected: boolean }>)
      expect(entries.filter(({ connected }) => connected)).toHaveLength(
        found.filter(({ type }) => type === 'opponentFound').length,
      )
    }
  })

  it('takes the last free player of the queue who isn’t outdated, and deletes old entries', async () => {
    const entries = {
      a: waiting('a', 1000),
      b: waiting('b', 2000),
      c: waiting('c', 3000, { connected: true }),
      d: waiting('d', 26_000),
      e: waiting('e', 61_000),
      [anna.id]: waiting(anna.id, 61_000),
    }
    cloud.write(queue, entries)
    const { timestamp } = entries.b
    const found = { type: 'opponentFound', key: 'b', opponentID: 'b', opponentName: 'b', timestamp }
    expect(await search(anna)).toEqual(found)
    const { a, b, c, d } = entries
    expect(cloud.read(queue)).toEqual({ a, b: { ...b, connected: true }, c, d })
  })

  it('still joins the queue when too many others change it at the same time', async () => {
    cloud.write(queue, null)
    const dora = await cloud.join('Dora', undefined, proxy.url)
    proxy.slowDown(3)
    let others = 0
    const crowd = setInterval(() => cloud.write(`${queue}/z`, waiting('z', others++, { connected: true })), 1)
    const result = await search(dora).finally(() => clearInterval(crowd))
    expect(result).toEqual({ type: 'noOpponent', key: dora.id })
    expect(await search(ben)).toMatchObject({ type: 'opponentFound', key: dora.id })
  })

  it('is removed from the queue when the connection ends', async () => {
    cloud.write(queue, null)
    await search(anna)
    const { reconnect } = await import('./database')
    await anna.run(reconnect)
    await until(() => cloud.read(queue) === null)
    expect(await search(ben)).toMatchObject({ type: 'noOpponent' })
  })

  it('gets the match’s id from the opponent who found them', async () => {
    cloud.write(queue, null)
    await search(anna)
    const own = cloud.read(`${queue}/${anna.id}`) as { timestamp: number }
    await search(anna)
    expect(cloud.read(`${queue}/${anna.id}`)).toEqual(own)

    const entry = new Promise((resolve) =>
      anna.service.addMatchMakingHandler(anna.id, (snapshot) => snapshot.val()?.matchID && resolve(snapshot.val())),
    )
    expect(await search(ben)).toMatchObject({ type: 'opponentFound', opponentName: 'Anna' })
    const { key } = await ben.service.createDuzuDuver(2, sideOf(ben.user), 'pair')
    expect(await ben.service.matchMakingAddMatchID(anna.id, key, 'Ben', 'pair')).toEqual({ success: true })
    expect(await entry).toEqual({
      ...own,
      connected: true,
      matchID: key,
      opponentName: 'Ben',
      eventPairKey: 'pair',
    })
    expect(await anna.service.removeMatchMaking(anna.id)).toMatchObject({ success: false })
    await anna.service.removeMatchMakingForce(anna.id)
    anna.service.removeMatchMakingHandler(anna.id)
    expect(await ben.service.matchMakingAddMatchID(anna.id, key, 'Ben', 'pair')).toHaveProperty('error')
  })
})

import { GameConstants } from '#/core/GameConstants'
import { MatchModel } from '#/core/records/MatchModel'
import { UserClubModel } from '#/core/records/UserClubModel'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { DateFormat } from '#/ui/texts/DateFormat'
import * as database from './database'
import { silentLogger } from './testing/testCloud'
import { testPlayers } from './testing/testPlayers'

jest.mock('#/platform/credentials')

const { HOME_USER: home } = GameConstants.PLAYER_TYPE
const cloud = testPlayers()
type Player = Awaited<ReturnType<typeof cloud.join>>
const local = new LocalDatabaseService(silentLogger())
const rounds = Array.from({ length: 50 }, (_, round) => round)
let anna: Player
let ben: Player
beforeAll(async () => {
  // The library warns of every refusal.
  jest.spyOn(console, 'warn').mockImplementation()
  ;[anna, ben] = [await cloud.join('Anna'), await cloud.join('Ben')]
})

/** Won by the home user, who collects these points. */
function match(points: number) {
  const match = new MatchModel()
  match.getHomeUser().setPointsToCollect(points)
  return match
}

describe('the monthly challenge league', () => {
  const january = new Date(2031, 0, 31, 23, 59).getTime()
  const month = 'challengeLeagues/key/2031_01'
  const entryOf = ({ id }: Player) => [cloud.read(`${month}/${id}/data`), cloud.read(`${month}/info/${id}`)]
  const standing = (score: number, name: string) => ({
    score,
    name,
    character: '0-w-1',
    timestamp: expect.any(Number),
  })
  beforeEach(() => cloud.write('challengeLeagues/key', null))

  it('counts each participant once, also with two devices', async () => {
    const tablet = await cloud.join('Anna', anna.user)
    for (const _ of rounds) {
      cloud.write('challengeLeagues/key', null)
      const joined = [anna, tablet, ben].map(({ service, user }) => service.joinChallengeLeague(user, january, 'key'))
      await Promise.all(joined)
      expect(await anna.service.getChallengeLeagueNumberOfParticipants(january, 'key')).toBe(2)
    }
    expect(entryOf(ben)).toEqual([standing(0, 'Ben'), standing(0, 'Ben')])
    expect(cloud.read(`users/${ben.id}/challengeLeague`)).toEqual({ accepted: january, challengeKey: 'key' })
  })

  it('adds up the twenty best matches', async () => {
    const { service, user, id } = anna
    const play = (matchId: string, points: number) =>
      service.addToChallengeLeague(id, match(points), home, matchId, 'key', january)
    await play('before joining', 9)
    expect(cloud.read(month)).toBeNull()

    await service.joinChallengeLeague(user, january, 'key')
    // Where the cloud has lost an entry, the next new name makes one without a score.
    for (const place of [`${id}/data`, `info/${id}`]) cloud.write(`${month}/${place}/score`, null)
    for (let points = 1; points <= 25; points++) await play(`match${points}`, points)
    const best = (25 * 26) / 2 - (5 * 6) / 2
    expect(entryOf(anna)).toEqual([standing(best, 'Anna'), standing(best, 'Anna')])
    const before = entryOf(anna)
    await play('weak', 5)
    expect(entryOf(anna)).toEqual(before)
    expect(Object.keys((await service.getChallengeLeagueGames(id, '2031_01', 'key')) ?? {})).toHaveLength(26)
    expect(await service.getChallengeLeagueOwnScore(january, 'key', id)).toBe(best)

    expect(await service.getChallengeLeagueNumberOfParticipants(january, 'key')).toBe(1)

    for (let score = 1; score < 30; score++) cloud.write(`${month}/info/p${score}`, { score })
    const table = (await service.getChallengeLeagueInfo(january, 'key')) ?? {}
    expect(Object.keys(table)).toHaveLength(25)
    expect(table[id]).toEqual(before[1])
    expect(table).not.toHaveProperty('p5')
  })
})

describe('a club', () => {
  const badges = () =>
    Object.values((cloud.read('clubs/club/badges') ?? {}) as Record<string, { type: number; score: number }>)
      .map(({ type, score }) => [type, score])
      .sort()
  const until = async (count: number) => {
    while (badges().length < count) await new Promise((resolve) => setTimeout(resolve, 2))
  }

  it('counts its members’ matches and earns badges', async () => {
    const now = Date.now()
    for (const { user, id } of [anna, ben]) {
      const rows = [
        { ClubId: 'gone', Name: '', InCL: 0, Score: 0 },
        { ClubId: 'club', Name: 'Club', InCL: now, Score: 0 },
      ]
      await local.saveUserClubsLocal(user.getId(), UserClubModel.createFromObjectArray(rows))
      cloud.write(`clubs/club/members/${id}`, { name: user.getName() })
      cloud.write(`users/${id}/clubs`, { club: { Name: 'Club' } })
    }
    cloud.write('clubs/club/data', { name: 'Club', matchesCount: 3, scoreCount: 400 })
    const play = ({ service, user }: Player, matchId: string, points: number) =>
      service.updateUserClubs(user, match(points), home, matchId, 'key', now)
    await play(anna, 'first', 0)
    expect(badges()).toEqual([])
    await play(anna, 'second', 800)
    await until(2)
    await play(ben, 'third', 0)
    expect(badges()).toEqual([
      [0, 5],
      [1, 1000],
    ])
    for (const round of rounds) await Promise.all([anna, ben].map((player) => play(player, `${player.id}${round}`, 1)))
    expect(cloud.read('clubs/club/data')).toEqual({ name: 'Club', matchesCount: 106, scoreCount: 1300 })
    expect(cloud.read('clubs/gone')).toBeNull()

    const month = `challengeLeagues/key/${DateFormat.getChallengeLeagueMonthIdentifier(now)}`
    expect(Object.keys(cloud.read(`${month}/club`) as object)).toEqual(['matches'])
  })

  it('is found by its short code', async () => {
    cloud.write('clubShortIdentifiers', { abc: 'club', old: 'gone' })
    expect(await anna.service.getClubInformation('abc')).toMatchObject({ clubId: 'club', club: { name: 'Club' } })
    expect(await anna.service.getClubInformation('old')).toEqual({ clubId: 'gone', club: null })
    await expect(anna.service.getClubInformation('none')).rejects.toMatchObject({ message: 'Invalid league code' })
  })
})

describe('a sponsor’s challenge', () => {
  const own = { startTime: 1, endTime: 2, country: 'DE', score: 0 }
  const signUp = ({ service, user, id }: Player) =>
    service.signUpToChallenge('1', own, id, { name: user.getName(), points: 0 })
  beforeEach(() => cloud.write('challenges', { 1: { data: { startTime: 1, endTime: 2 } } }))

  it('counts participants and points, however many come at once', async () => {
    const { service } = anna
    expect(await service.getChallengeTopFive('1')).toBeNull()
    expect(await service.getChallengeLoser('1')).toBeNull()
    expect(await service.getUserCountForCountry('1', 'DE')).toBe(0)
    await Promise.all([anna, ben, ben].map(signUp))
    const earn = (player: Player, points: number, country = 'DE') =>
      player.service.saveUserChallengePoints(player.id, '1', country, points)
    for (const _ of rounds) await Promise.all([earn(anna, 2), earn(ben, 3)])
    await earn(anna, 1, '')
    expect(await service.loadChallengeData('1')).toEqual({
      data: { startTime: 1, endTime: 2, userCount: 2, totalPoints: 251, topScore: 150 },
      divisions: { list: { DE: { userCount: 2, points: 250 } } },
      participants: { [anna.id]: { name: 'Anna', points: 101 }, [ben.id]: { name: 'Ben', points: 150 } },
    })
    expect(Object.keys((await service.loadAllChallenges()) ?? {})).toContain('1')
    expect(await service.loadUserChallenges(anna.id)).toEqual({ 1: { ...own, score: 101 } })
    expect(await service.getChallengeLoser('1')).toEqual({ name: 'Anna', points: 101 })
  })

  it('adds points once when the answer is lost and they are sent again', async () => {
    await signUp(anna)
    const { updateEverywhere } = database
    jest.spyOn(database, 'updateEverywhere').mockImplementationOnce(async (changes) => {
      await updateEverywhere(changes)
      return updateEverywhere(changes)
    })
    const earn = () => anna.service.saveUserChallengePoints(anna.id, '1', 'DE', 5)
    await Promise.all([earn(), earn()])
    expect(await anna.service.loadChallengeData('1')).toMatchObject({
      data: { totalPoints: 10, topScore: 10 },
      divisions: { list: { DE: { points: 10 } } },
      participants: { [anna.id]: { points: 10 } },
    })
    expect(await anna.service.loadUserChallenges(anna.id)).toEqual({ 1: { ...own, score: 10 } })
  })

  it('adds points once when the cloud refuses a later step', async () => {
    await signUp(anna)
    const refusal = jest.spyOn(database, 'transact').mockRejectedValueOnce({ code: -3 })
    await anna.service.saveUserChallengePoints(anna.id, '1', 'DE', 5)
    expect(refusal).toHaveBeenCalledTimes(2)
    refusal.mockRestore()
    expect(await anna.service.loadChallengeData('1')).toMatchObject({
      data: { totalPoints: 5, topScore: 5 },
      participants: { [anna.id]: { points: 5 } },
    })
    expect(await anna.service.loadUserChallenges(anna.id)).toEqual({ 1: { ...own, score: 5 } })
  })

  it('returns the posts since a given time, the newest first', async () => {
    const posts = Object.fromEntries([5, 1, 3, 9].map((releaseDate) => [`p${releaseDate}`, { releaseDate }]))
    cloud.write('challenges/1/posts', posts)
    const shown = async (start: number, count: number) =>
      (await anna.service.getChallengePostsInBatches('1', start, count)).map(({ id }) => id)
    expect([await shown(3, 2), await shown(0, 10), await shown(10, 5)]).toEqual([
      ['p5', 'p3'],
      ['p9', 'p5', 'p3', 'p1'],
      [],
    ])
  })
})

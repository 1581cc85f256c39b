import { monthKey } from '#/basics/monthKey'
import { AppConfig } from '#/core/AppConfig'
import { StatisticsModel } from '#/core/records/StatisticsModel'
import type { UserModel } from '#/core/records/UserModel'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import * as database from './database'
import { FirebaseConnector } from './FirebaseConnector'
import { silentLogger } from './testing/testCloud'
import { testPlayers } from './testing/testPlayers'

jest.mock('#/platform/credentials')
jest.mock('#/platform/notifications', () => ({ getPushToken: async () => null }))

const cloud = testPlayers()
type Player = Awaited<ReturnType<typeof cloud.join>>
const local = new LocalDatabaseService(silentLogger())
const rounds = Array.from({ length: 50 }, (_, round) => round)

/** A user with that score on the device. */
async function join(name: string, score: number): Promise<Player> {
  const player = await cloud.join(name)
  player.user.setId((await local.createNewUser(player.user)).getId())
  await local.createUserTablesWithoutUserLanguage(player.user)
  await local.finishLesson(player.user, 'lesson', score)
  return player
}

interface League {
  league: { membersCount: number; leaguePoints: number; leaguePointsOpen: number }
  members?: Record<string, object>
}
const leagues = () => Object.entries((cloud.read('quorvoLeagues') ?? {}) as Record<string, League>)
const leagueWith = (count: number, league = 3): League => ({
  league: {
    membersCount: count,
    leaguePoints: league,
    leaguePointsOpen: count < AppConfig.QUORVO_LEAGUE_SIZE ? league : -league,
  },
  members: Object.fromEntries(
    Array.from({ length: count }, (_, index) => [`member${index}`, { name: `${index}`, character: '', score: index }]),
  ),
})

/** Leaves every league. */
function forgetLeague(user: UserModel) {
  user.setQuorvoLeague('')
  user.setQuorvoLeaguePoints(-1)
  cloud.write(`users/${user.getFirebaseId()}`, null)
}

describe('the league of users with similar scores', () => {
  // The library warns of every refusal.
  beforeAll(() => void jest.spyOn(console, 'warn').mockImplementation())
  beforeEach(() => cloud.write('quorvoLeagues', null))

  it('counts its members right, however many come at once', async () => {
    const players = await Promise.all(['Anna', 'Ben', 'Cleo'].map((name) => join(name, 700)))
    for (const round of rounds) {
      // One place is left, or none, or there is no league yet.
      const present = [99, 100, 0][round % 3]
      cloud.write('quorvoLeagues', present ? { a: leagueWith(present) } : null)
      for (let index = 0; index < present; index++) cloud.write(`users/member${index}/user/QuorvoLeague`, 'a')
      // Somebody whose device still wrote a score after a move to another league.
      if (present === 100) cloud.write('quorvoLeagues/a/members/moved', { score: 1 })
      for (const { user } of players) forgetLeague(user)
      const places = await Promise.all(players.map(({ service, user }) => service.checkQuorvoLeagueStatus(user)))

      const found = leagues()
      for (const [, { league, members = {} }] of found) expect(league.membersCount).toBe(Object.keys(members).length)
      const everybody = found.flatMap(([, { members = {} }]) => Object.keys(members))
      expect(everybody).toHaveLength(present + players.length)
      expect(new Set(everybody).size).toBe(everybody.length)
      for (const [index, { id }] of players.entries())
        expect(cloud.read(`quorvoLeagues/${cloud.read(`users/${id}/user/QuorvoLeague`)}/members/${id}`)).toEqual({
          name: players[index].user.getName(),
          character: expect.any(String),
          score: 700,
        })
      expect(places.map(({ leaguePoints }) => leaguePoints)).toEqual([3, 3, 3])
    }
  })

  it('is split until each part has free places, even with far too many members', async () => {
    cloud.write('quorvoLeagues', { a: leagueWith(260) })
    for (let index = 0; index < 260; index++) cloud.write(`users/member${index}/user/QuorvoLeague`, 'a')
    const { service, user } = await join('Ian', 700)
    await service.checkQuorvoLeagueStatus(user)
    const counts = leagues().map(([, { league, members = {} }]) => [league.membersCount, Object.keys(members).length])
    expect(counts.sort()).toEqual(Array(4).fill([65, 65]).with(3, [66, 66]))
  })

  it('changes with the tier of the score', async () => {
    const { service, user } = await join('Dana', 99)
    const spy = jest.spyOn(LocalDatabaseService.prototype, 'getStatistics')
    const check = async (score: number) => {
      const statistics = StatisticsModel.createDefaultStatistics()
      statistics.setScore(score)
      spy.mockResolvedValue(statistics)
      return service.checkQuorvoLeagueStatus(user)
    }
    const steps = { 99: 6, 100: 5, 4999: 1, 5000: 0, 20000000: -1 }
    for (const [score, leaguePoints] of Object.entries(steps)) {
      expect(await check(Number(score))).toEqual({ leagueId: user.getQuorvoLeague(), leaguePoints })
    }
    // The best league takes everybody from 5,000 points on.
    expect(leagues().map(([, { league, members }]) => [league.leaguePoints, league.membersCount, !!members])).toEqual([
      [6, 0, false],
      [5, 0, false],
      [1, 0, false],
      [0, 1, true],
    ])

    // Nothing is asked of the cloud when nothing has changed, or when the device can't be read.
    const ask = jest.spyOn(FirebaseConnector.prototype, 'getUserQuorvoLeagueId')
    const place = { leagueId: user.getQuorvoLeague(), leaguePoints: -1 }
    expect([await check(20_000_000), await check(0)]).toEqual([place, place])
    user.setFirebaseId('')
    expect(await check(100)).toEqual({ leagueId: '', leaguePoints: 99 })
    expect(ask).not.toHaveBeenCalled()
    for (const mock of [spy, ask]) mock.mockRestore()
  })

  it('keeps no member who moves to another league at the moment it is split', async () => {
    const { service, user, id } = await join('Finn', 700)
    const { leagueId } = await service.checkQuorvoLeagueStatus(user)
    const { updateEverywhere } = database
    const move = jest.spyOn(database, 'updateEverywhere').mockImplementationOnce((changes) => {
      cloud.write(`quorvoLeagues/${leagueId}`, leagueWith(50))
      cloud.write('quorvoLeagues/split', { league: leagueWith(50).league, members: { [id]: { name: 'Finn' } } })
      cloud.write(`users/${id}/user/QuorvoLeague`, 'split')
      return updateEverywhere(changes)
    })
    await local.finishLesson(user, 'lesson', 1000)
    const place = await service.checkQuorvoLeagueStatus(user)
    move.mockRestore()
    const listed = leagues().filter(([, { members = {} }]) => id in members)
    expect(listed.map(([league]) => league)).toEqual([place.leagueId])
    expect(cloud.read('quorvoLeagues/split/league/membersCount')).toBe(49)
    expect(cloud.read(`quorvoLeagues/${leagueId}/league/membersCount`)).toBe(50)
  })

  it('is chosen anew when the stored league id is invalid', async () => {
    const { service, user, id } = await join('Gus', 700)
    user.setQuorvoLeague('a/b')
    user.setQuorvoLeaguePoints(3)
    cloud.write(`users/${id}/user/QuorvoLeague`, 'a/b')
    const { leagueId } = await service.checkQuorvoLeagueStatus(user)
    expect(cloud.read(`users/${id}/user/QuorvoLeague`)).toBe(leagueId)
    expect(leagues()).toEqual([[leagueId, expect.objectContaining({ members: { [id]: expect.anything() } })]])
  })

  it('gets a lost member back with that member’s next sync', async () => {
    const { service, user, id } = await join('Hal', 700)
    await service.saveUserInitial(user)
    const { leagueId } = await service.checkQuorvoLeagueStatus(user)
    cloud.write(`quorvoLeagues/${leagueId}`, { league: leagueWith(0).league })
    await service.syncUser(user)
    expect(leagues()).toEqual([
      [leagueId, { league: leagueWith(1).league, members: { [id]: expect.objectContaining({ score: 700 }) } }],
    ])
  })

  it('is taken over from the cloud by a device that doesn’t know it', async () => {
    const { service, user } = await join('Eva', 700)
    await service.saveUserInitial(user)
    const place = await service.checkQuorvoLeagueStatus(user)
    user.setQuorvoLeague('')
    user.setQuorvoLeaguePoints(-1)
    expect(await service.checkQuorvoLeagueStatus(user)).toEqual(place)
    expect(leagues()).toHaveLength(1)
    expect(leagues()[0][1].league.membersCount).toBe(1)
  })
})

it('syncUser updates name, avatar and score wherever others see them', async () => {
  const { service, user, id } = await join('Fay', 700)
  await service.saveUserInitial(user)
  cloud.write(`users/${id}/clubs`, { club: { Name: 'Club', Score: 30 } })
  cloud.write(`users/${id}/userLeagues`, [{ LeagueId: 'own', Name: 'Us', Score: 7 }])
  cloud.write(`friends/${id}`, { gus: { name: 'Gus' } })
  const now = Date.now()
  // Without a connection, only the device knows of it.
  await local.saveChallengeLeagueJoined(user.getId(), now, 'cup')
  await service.syncUser(user)
  const former = cloud.read(`users/${id}/user/QuorvoLeague`)
  // Meanwhile the league was split.
  cloud.write(`users/${id}/user/QuorvoLeague`, 'other')
  cloud.write('quorvoLeagues/other/members', { [id]: { name: 'Fay' } })
  cloud.write(`quorvoLeagues/${former}/members`, null)

  await local.changeUser(user.getId(), (changed) => changed.setName('Faye'))
  await local.changeUser(user.getId(), (changed) => changed.setCharacter('0-w-3'))
  await local.finishMatch(user, 'match', 5, 120)
  await service.syncUser(user)
  const entry = { name: 'Faye', character: '0-w-3' }
  expect(cloud.read(`friends/gus/${id}`)).toEqual({ ...entry, score: 705 })
  expect(cloud.read(`clubs/club/members/${id}`)).toEqual({ ...entry, score: 35 })
  expect(cloud.read(`leagues/own/members/${id}`)).toEqual({ score: 7 })
  expect(cloud.read(`quorvoLeagues/other/members/${id}`)).toEqual({ ...entry, score: 705 })
  expect(cloud.read(`quorvoLeagues/${former}/members`)).toBeNull()
  expect(cloud.read(`challengeLeagues/cup/${monthKey(now)}/info/${id}`)).toMatchObject({ ...entry, score: 0 })
  expect(cloud.read(`challengeLeagues/cup/${monthKey(now)}/count`)).toBe(1)
  expect(cloud.read(`publicInformation/${id}`)).toEqual({ ...entry, score: 705, timePlayed: 120, starCount: 700 })
  expect(cloud.read(`users/${id}`)).toMatchObject({
    user: { Name: 'Faye', Character: '0-w-3' },
    statistics: { Score: 705, TrainingsScore: 700, MatchesScore: 5 },
    clubs: { club: { Score: 35 } },
  })
})

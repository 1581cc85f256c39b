import { AppConfig } from '#/core/AppConfig'
import type { UserModel } from '#/core/records/UserModel'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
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
  await local.addScore(player.user, score, 0)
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
})

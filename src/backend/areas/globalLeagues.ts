import { AppConfig } from '#/core/AppConfig'
import type { UserModel } from '#/core/records/UserModel'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { entriesOf, plus, read, type Snapshot, transact, updateEverywhere, write } from '../database'
import type { FirebaseConnector } from '../FirebaseConnector'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'
import { stopListening } from '../listeners'
import { isKey, type Path, path } from '../path'

interface League {
  membersCount: number
  /** The tier: the index into `LEAGUE_POINTS` of its members' scores. */
  leaguePoints: number
  /** The tier while there are places; its negative when the league is full. The best tier, 0, is never full. */
  leaguePointsOpen: number
}

interface Member {
  name?: string
  character?: string
  score?: number
}

interface LeagueWithMembers {
  league: League
  members?: Record<string, Member>
}

const { LEAGUE_POINTS, QUORVO_LEAGUE_SIZE } = AppConfig
/** The cloud opens a full league again only with so few members. */
const MOST_AFTER_SPLIT = 75

const leagueOf = (leagueId: string) => path('quorvoLeagues', leagueId, 'league')
const countOf = (leagueId: string) => path('quorvoLeagues', leagueId, 'league', 'membersCount')
const membersOf = (leagueId: string) => path('quorvoLeagues', leagueId, 'members')
const memberOf = (leagueId: string, firebaseId: string) => path('quorvoLeagues', leagueId, 'members', firebaseId)
const leagueIdOf = (firebaseId: string) => path('users', firebaseId, 'user', 'QuorvoLeague')
const placement = (firebaseId: string, leagueId: string, tier: number) => ({
  [leagueIdOf(firebaseId)]: leagueId,
  [path('users', firebaseId, 'user', 'QuorvoLeaguePoints')]: tier,
})

/** Null for the empty text of a user without a league, and for any other id that can't be addressed. */
const leagueOrNone = (leagueId: unknown) => (isKey(leagueId) ? leagueId : null)
const readLeagueId = async (firebaseId: string) => leagueOrNone(await read(leagueIdOf(firebaseId)))

const newLeague = (tier: number, membersCount = 0): League => ({
  membersCount,
  leaguePoints: tier,
  leaguePointsOpen: tier,
})

const openOrFull = (league: League | null) => {
  if (!league) return null
  const isFull = league.membersCount >= QUORVO_LEAGUE_SIZE
  return { ...league, leaguePointsOpen: isFull ? 0 - league.leaguePoints : league.leaguePoints }
}

/** The changes that put the user on a league's list, and into its count if that is new. The cloud takes neither alone. */
export async function joining(leagueId: string, firebaseId: string, member: Member): Promise<Record<Path, unknown>> {
  const isCounted = (await read(memberOf(leagueId, firebaseId))) || !(await read(leagueOf(leagueId)))
  return { [memberOf(leagueId, firebaseId)]: member, ...(!isCounted && { [countOf(leagueId)]: plus(1) }) }
}

/** The changes that take the user off a league's list and count. Another device may have moved the user on already. */
async function leaving(leagueId: string, firebaseId: string): Promise<Record<Path, unknown>> {
  const isCounted = (await read<Member>(memberOf(leagueId, firebaseId))) && (await read<League>(leagueOf(leagueId)))
  return { [memberOf(leagueId, firebaseId)]: null, ...(isCounted && { [countOf(leagueId)]: plus(-1) }) }
}

/** The same for whatever league the user is in. */
export async function leavingAny(firebaseId: string): Promise<Record<Path, unknown>> {
  const leagueId = await readLeagueId(firebaseId)
  return leagueId ? leaving(leagueId, firebaseId) : {}
}

/** A league of the tier with a free place. */
async function findLeague({ firebaseConnector: connector }: FirebaseDatabaseService, tier: number): Promise<string> {
  const open = await connector.getQuorvoLeagueByLeaguePoints(tier)
  if (open) return open
  const full = await connector.getQuorvoLeagueByLeaguePoints(0 - tier)
  if (!full) return connector.createNewQuorvoLeague(tier)
  await connector.splitQuorvoLeague(full)
  return full
}

/** Stores the user's league on the device and in the caller's record. */
async function noteLeague(
  { logger }: FirebaseDatabaseService,
  user: UserModel,
  leagueId: string,
  tier?: number | null,
) {
  const note = (record: UserModel) => {
    record.setQuorvoLeague(leagueId)
    if (tier != null) record.setQuorvoLeaguePoints(tier)
  }
  note(user)
  await new LocalDatabaseService(logger).changeUser(user.getId(), note)
}

/** Every user belongs to a league of about a hundred users with similar scores. */
export const globalLeagues = {
  connector: {
    getUserQuorvoLeagueId(this: FirebaseConnector, firebaseId: string): Promise<string | null> {
      return this.attempt('getUserQuorvoLeagueId', () => readLeagueId(firebaseId))
    },

    getUserQuorvoLeaguePoints(this: FirebaseConnector, firebaseId: string): Promise<number | null> {
      return this.attempt('getUserQuorvoLeaguePoints', () =>
        read(path('users', firebaseId, 'user', 'QuorvoLeaguePoints')),
      )
    },

    /** The first league of a tier with places, or with the negative tier, the first full one. */
    getQuorvoLeagueByLeaguePoints(this: FirebaseConnector, points: number): Promise<string | undefined> {
      return this.attempt('getQuorvoLeagueByLeaguePoints', async () => {
        const selection = { orderBy: 'league/leaguePointsOpen', from: points, to: points, first: 1 }
        return Object.keys((await read<object>(path('quorvoLeagues'), selection)) ?? {})[0]
      })
    },

    createNewQuorvoLeague(this: FirebaseConnector, tier: number): Promise<string> {
      return this.attempt('createNewQuorvoLeague', async () => {
        const leagueId = this.getKey(path('quorvoLeagues'))
        await write(leagueOf(leagueId), newLeague(tier))
        return leagueId
      })
    },

    /**
     * Moves the user to the league, out of the former one if there was one. `previousId` is what the device knows of
     * it.
     */
    addUserToQuorvoLeague(
      this: FirebaseConnector,
      leagueId: string,
      tier: number,
      previousId: string | null,
      user: UserModel,
      score: number,
    ): Promise<void> {
      const id = user.getFirebaseId()
      return this.attempt('addUserToQuorvoLeague', async (once) => {
        // Counts change together with the lists, so that they agree whatever breaks off or comes in between. The cloud
        // refuses to leave the user in two leagues: after a split that came in between, the repeat finds the new one.
        const formerId = await once(async () => {
          const formerId = (await readLeagueId(id)) ?? leagueOrNone(previousId)
          if (formerId === leagueId) return null
          await updateEverywhere({
            ...placement(id, leagueId, tier),
            ...(await joining(leagueId, id, { name: user.getName(), character: user.getCharacter(), score })),
            ...(formerId && (await leaving(formerId, id))),
          })
          return formerId
        })
        for (const changed of [leagueId, formerId]) if (changed) await transact(leagueOf(changed), openOrFull)
      })
    },

    /**
     * Members of a full league move to new ones, so many that each has places. Entries of users who have left are cleared
     * away.
     */
    splitQuorvoLeague(this: FirebaseConnector, leagueId: string): Promise<void> {
      return this.attempt('splitQuorvoLeague', async () => {
        const found = await read<LeagueWithMembers>(path('quorvoLeagues', leagueId))
        // Another device may have split it meanwhile.
        if (!found || found.league.leaguePointsOpen >= 0) return
        const { league, members } = found
        const tier = league.leaguePoints
        const listed = entriesOf(members)
        const leagueIds = await Promise.all(listed.map(([id]) => readLeagueId(id)))
        const currentMembers = listed.filter((_, index) => leagueIds[index] === leagueId)
        // When many users come at once, a league is far beyond its size before it is marked as full.
        const count = Math.max(2, Math.ceil(currentMembers.length / MOST_AFTER_SPLIT))
        const parts = Array.from({ length: count }, (_, part) =>
          currentMembers.filter((_, index) => index % count === part),
        )
        const [staying, ...moving] = parts
        const leaving = listed.filter((entry) => !staying.includes(entry))
        const newLeagues = moving.map((part) => ({ id: this.getKey(path('quorvoLeagues')), part }))
        // The cloud refuses all of it when one of them has left since; the repeat sees who is there then.
        await updateEverywhere({
          [countOf(leagueId)]: plus(staying.length - league.membersCount),
          [path('quorvoLeagues', leagueId, 'league', 'leaguePointsOpen')]: tier,
          ...Object.fromEntries(leaving.map(([id]) => [memberOf(leagueId, id), null])),
          ...Object.assign(
            {},
            ...newLeagues.map(({ id, part }) => ({ [leagueOf(id)]: newLeague(tier, part.length) })),
            ...newLeagues.flatMap(({ id: newId, part }) =>
              part.map(([id, { name, character, score }]) => ({
                ...placement(id, newId, tier),
                [memberOf(newId, id)]: { name, character, score },
              })),
            ),
          ),
        })
      })
    },

    /** Calls with the members from the lowest score to the highest. */
    addQuorvoLeaguePlayersHandler(
      this: FirebaseConnector,
      leagueId: string,
      callback: (snapshot: Snapshot) => void,
      onError?: (error: unknown) => void,
    ) {
      const selection = { orderBy: 'score' }
      return this.listen('addQuorvoLeaguePlayersHandler', membersOf(leagueId), callback, { selection, onError })
    },

    removeQuorvoLeaguePlayersHandler(this: FirebaseConnector, leagueId: string): void {
      stopListening(membersOf(leagueId))
    },
  },

  service: {
    /** Returns the league on the cloud, as the split of a full one may have moved the user. Stores a new one. */
    async getCurrentQuorvoLeague(this: FirebaseDatabaseService, user: UserModel): Promise<string> {
      if (!user.getQuorvoLeague()) return ''
      const league = await this.firebaseConnector.getUserQuorvoLeagueId(user.getFirebaseId())
      if (league && league !== user.getQuorvoLeague()) {
        await noteLeague(this, user, league)
      }
      return league ?? ''
    },

    /** The league and tier that the user's score belongs to; moves the user there when the tier has changed. */
    async checkQuorvoLeagueStatus(
      this: FirebaseDatabaseService,
      user: UserModel,
    ): Promise<{ leagueId: string; leaguePoints: number }> {
      const id = user.getFirebaseId()
      if (!id) return { leagueId: '', leaguePoints: 99 }
      const local = new LocalDatabaseService(this.logger)
      const score = (await local.getStatistics(user.getId())).getScore()
      const tier = LEAGUE_POINTS.findLastIndex((bound) => bound > score)
      const [ownLeague, ownTier] = [leagueOrNone(user.getQuorvoLeague()), user.getQuorvoLeaguePoints()]
      // Scores never fall back to 0: then the device could not be read.
      if (ownLeague && (ownTier === tier || score === 0)) return { leagueId: ownLeague, leaguePoints: ownTier }

      const leagueOnCloud = await this.firebaseConnector.getUserQuorvoLeagueId(id)
      if (leagueOnCloud && leagueOnCloud !== ownLeague) {
        // Another device, or the split of a league, has moved the user.
        await noteLeague(this, user, leagueOnCloud, await this.firebaseConnector.getUserQuorvoLeaguePoints(id))
        return { leagueId: leagueOnCloud, leaguePoints: user.getQuorvoLeaguePoints() }
      }

      // Users who have outgrown the best tier stay in its leagues.
      const leagueId = await findLeague(this, Math.max(tier, 0))
      await this.addUserToQuorvoLeague(user, leagueId, tier, score)
      return { leagueId, leaguePoints: tier }
    },

    async addUserToQuorvoLeague(
      this: FirebaseDatabaseService,
      user: UserModel,
      leagueId: string,
      tier: number,
      score: number,
    ): Promise<void> {
      const previousId = user.getQuorvoLeague()
      if (leagueId !== previousId)
        await this.firebaseConnector.addUserToQuorvoLeague(leagueId, tier, previousId, user, score)
      await noteLeague(this, user, leagueId, tier)
    },
  },
}

import { monthKey } from '#/basics/monthKey'
import { AppConfig } from '#/core/AppConfig'
import type { PlayerType } from '#/core/GameConstants'
import { MatchModel } from '#/core/records/MatchModel'
import type { UserModel } from '#/core/records/UserModel'
import { entryLike, readEach } from '#/core/untrusted'
import { itemsOf, plus, read, type Stored, serverTime, transact, updateEverywhere, write } from '../database'
import type { FirebaseConnector } from '../FirebaseConnector'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'
import { isKey, type Path, path } from '../path'

/** A live match as it counts for its player. */
export type RecordedMatch = ReturnType<typeof MatchModel.serializeForChallengeLeagues>

export interface Standing {
  score: number
  name: string
  character: string
  /** When the score last rose: of two equal ones the earlier comes first. */
  timestamp: number
}

/** The best of each finished month, by month and participant. */
export type HallOfFame = Record<string, Record<string, { data: Pick<Standing, 'score' | 'name' | 'character'> }>>

const shownStandings = 25

const noStanding: Standing = { score: 0, name: '', character: '', timestamp: 0 }
const noMatch = {
  ...MatchModel.serializeForChallengeLeagues(new MatchModel(), 'homeUser'),
  userType: '' as PlayerType,
}
const readStanding = (stored: unknown) => entryLike(noStanding, stored)
const readMatch = (stored: unknown) => entryLike(noMatch, stored)

const league = (challengeKey: string, monthId: string, ...place: string[]) =>
  path('challengeLeagues', challengeKey, monthId, ...place)

/** The participant's entry, and its copy in the table of standings. */
const entries = (challengeKey: string, monthId: string, id: string, standing: object) => ({
  [league(challengeKey, monthId, id, 'data')]: standing,
  [league(challengeKey, monthId, 'info', id)]: standing,
})

/** On the user's record, when and for which challenge the user joined. */
const joined = (firebaseId: string, accepted: number, challengeKey: string) => ({
  [path('users', firebaseId, 'challengeLeague')]: { accepted, challengeKey },
})

const beginner = (user: UserModel) => ({
  score: 0,
  name: user.getName(),
  character: user.getCharacter(),
  timestamp: serverTime,
})

/**
 * The changes that take the user's name and matches out of the latest month, and the user off its table. The count
 * stays.
 */
export async function leavingMonth(firebaseId: string): Promise<Record<Path, unknown>> {
  const { accepted, challengeKey } =
    (await read<{ accepted: number; challengeKey: string }>(path('users', firebaseId, 'challengeLeague'))) ?? {}
  if (!accepted || !isKey(challengeKey)) return {}
  const place = (...inner: string[]) => league(challengeKey, monthKey(accepted), ...inner)
  const entry = await read<{ data?: object; matches?: object }>(place(firebaseId))
  return {
    [place('info', firebaseId)]: null,
    ...(entry?.data && { [place(firebaseId, 'data', 'name')]: '' }),
    ...Object.fromEntries(Object.keys(entry?.matches ?? {}).map((id) => [place(firebaseId, 'matches', id), null])),
  }
}

/** Competitions that begin anew with every month. The best live matches of a participant make the score. */
export const challengeLeagues = {
  connector: {
    joinChallengeLeague(
      this: FirebaseConnector,
      user: UserModel,
      accepted: number,
      monthId: string,
      challengeKey: string,
    ): Promise<void> {
      const id = user.getFirebaseId()
      return this.attempt('joinChallengeLeague', async () => {
        if (await read<Standing>(league(challengeKey, monthId, id, 'data'))) return
        // The cloud counts a user only together with a new entry: two devices of one user are one participant.
        await updateEverywhere({
          ...entries(challengeKey, monthId, id, beginner(user)),
          ...joined(id, accepted, challengeKey),
          [league(challengeKey, monthId, 'count')]: plus(1),
        })
      })
    },

    async addToChallengeLeague(
      this: FirebaseConnector,
      firebaseId: string,
      match: RecordedMatch,
      matchId: string,
      challengeKey: string,
      monthId: string,
    ): Promise<void> {
      if (!firebaseId || !matchId || !challengeKey || !monthId) return
      const takesPart = await this.attempt('addToChallengeLeague', () =>
        read<Standing>(league(challengeKey, monthId, firebaseId, 'data')),
      )
      if (!takesPart) return
      await this.writeNewChallengeLeagueMatch(firebaseId, challengeKey, monthId, matchId, match)
      await this.updateChallengeLeagueInfo(firebaseId, challengeKey, monthId)
    },

    /** `id` is a user's or a club's. */
    writeNewChallengeLeagueMatch(
      this: FirebaseConnector,
      id: string,
      challengeKey: string,
      monthId: string,
      matchId: string,
      match: RecordedMatch,
    ): Promise<void> {
      return this.attempt('writeNewChallengeLeagueMatch', () =>
        write(league(challengeKey, monthId, id, 'matches', `${matchId}_${match.userType}`), match),
      )
    },

    /** Raises the score to what the best matches give. A club may have matches without taking part itself. */
    updateChallengeLeagueInfo(
      this: FirebaseConnector,
      id: string,
      challengeKey: string,
      monthId: string,
    ): Promise<void> {
      return this.attempt('updateChallengeLeagueInfo', async () => {
        const selection = { orderBy: 'score', last: AppConfig.MATCH_COUNT_FOR_CHALLENGE_LEAGUE }
        const best = itemsOf(await read<Stored<RecordedMatch>>(league(challengeKey, monthId, id, 'matches'), selection))
        const score = best.reduce((sum, match) => sum + match.score, 0)
        for (const place of [league(challengeKey, monthId, id, 'data'), league(challengeKey, monthId, 'info', id)])
          await transact<Standing>(place, (standing) =>
            standing && (standing.score ?? 0) < score ? { ...standing, score, timestamp: serverTime } : standing,
          )
      })
    },

    getChallengeLeagueGames(
      this: FirebaseConnector,
      firebaseId: string,
      monthId: string,
      challengeKey: string,
    ): Promise<Record<string, RecordedMatch> | null> {
      return this.attempt('getChallengeLeagueGames', async () =>
        readEach(await read(league(challengeKey, monthId, firebaseId, 'matches'), { orderBy: 'score' }), readMatch),
      )
    },

    getHallOfFameInfo(this: FirebaseConnector, challengeKey: string): Promise<HallOfFame | null> {
      return this.attempt('getHallOfFameInfo', () => read(path('hallOfFame', challengeKey)))
    },
  },

  /** `time` decides the month. */
  service: {
    joinChallengeLeague(
      this: FirebaseDatabaseService,
      user: UserModel,
      time: number,
      challengeKey: string,
    ): Promise<void> {
      return this.firebaseConnector.joinChallengeLeague(user, time, monthKey(time), challengeKey)
    },

    addToChallengeLeague(
      this: FirebaseDatabaseService,
      firebaseId: string,
      match: MatchModel,
      userType: PlayerType,
      matchId: string,
      challengeKey: string,
      time: number,
    ): Promise<void> {
      const entry = MatchModel.serializeForChallengeLeagues(match, userType)
      return this.firebaseConnector.addToChallengeLeague(firebaseId, entry, matchId, challengeKey, monthKey(time))
    },

    /** The highest scores, by participant. */
    getChallengeLeagueInfo(
      this: FirebaseDatabaseService,
      time: number,
      challengeKey: string,
    ): Promise<Record<string, Standing> | null> {
      const selection = { orderBy: 'score', last: shownStandings }
      return this.firebaseConnector.attempt('getChallengeLeagueInfo', async () =>
        readEach(await read(league(challengeKey, monthKey(time), 'info'), selection), readStanding),
      )
    },

    getChallengeLeagueOwnScore(
      this: FirebaseDatabaseService,
      time: number,
      challengeKey: string,
      firebaseId: string,
    ): Promise<number | null> {
      return this.firebaseConnector.attempt('getChallengeLeagueOwnScore', () =>
        read(league(challengeKey, monthKey(time), firebaseId, 'data', 'score')),
      )
    },

    getChallengeLeagueNumberOfParticipants(
      this: FirebaseDatabaseService,
      time: number,
      challengeKey: string,
    ): Promise<number | null> {
      return this.firebaseConnector.attempt('getChallengeLeagueNumberOfParticipants', () =>
        read(league(challengeKey, monthKey(time), 'count')),
      )
    },
  },
}

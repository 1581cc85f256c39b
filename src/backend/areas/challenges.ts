import { runExclusive } from '#/basics/runExclusive'
import type { ChallengeRecord, Challenges, UserChallenge, UserChallenges } from '#/core/records/challenges'
import { entryLike, readEach } from '#/core/untrusted'
import { itemsOf, plus, read, readMap, type Stored, transact, updateEverywhere, write } from '../database'
import type { FirebaseConnector } from '../FirebaseConnector'
import { type Path, path } from '../path'

export interface ChallengeParticipant {
  name: string
  points: number
}

export interface ChallengePost {
  releaseDate: number
  [field: string]: unknown
}

/** A competition of a sponsor. What isn't named here is for its screens. */
export interface StoredChallenge {
  data: {
    startTime: number
    endTime: number
    userCount?: number
    totalPoints?: number
    topScore?: number
    [field: string]: unknown
  }
  /** By country. */
  divisions?: { list?: Record<string, { userCount?: number; points?: number }> }
  participants?: Record<string, ChallengeParticipant>
  posts?: Stored<ChallengePost>
  registration?: unknown
}

const challenge = (challengeId: string, ...place: string[]) => path('challenges', challengeId, ...place)
const ofUser = (firebaseId: string, challengeId: string, ...place: string[]) =>
  path('users', firebaseId, 'challenges', challengeId, ...place)

const readParticipant = (stored: unknown): ChallengeParticipant => entryLike({ name: '', points: 0 }, stored)

/** The changes that take the user's name out of every challenge. The points stay, as a part of what all have earned. */
export async function leavingChallenges(firebaseId: string): Promise<Record<Path, unknown>> {
  const joined = Object.keys((await readMap(path('users', firebaseId, 'challenges'))) ?? {})
  const names = joined.map((challengeId) => challenge(challengeId, 'participants', firebaseId, 'name'))
  const present = await Promise.all(names.map((name) => read(name)))
  return Object.fromEntries(names.filter((_, index) => present[index] !== null).map((name) => [name, '']))
}

/**
 * Competitions of sponsors, in which the users of a country make up a division. What all of them count changes only
 * together with the participant's own entry; the cloud refuses anything else.
 */
export const challenges = {
  connector: {
    loadAllChallenges(this: FirebaseConnector): Promise<Challenges | null> {
      return this.attempt('loadAllChallenges', () => readMap(path('challenges')))
    },

    loadUserChallenges(this: FirebaseConnector, firebaseId: string): Promise<UserChallenges | null> {
      return this.attempt('loadUserChallenges', () => readMap(path('users', firebaseId, 'challenges')))
    },

    loadChallengeData(this: FirebaseConnector, challengeId: string): Promise<ChallengeRecord | null> {
      return this.attempt('loadChallengeData', () => read(challenge(challengeId)))
    },

    getChallengeTopFive(
      this: FirebaseConnector,
      challengeId: string,
    ): Promise<Record<string, ChallengeParticipant> | null> {
      // Its failures are reported under this name.
      return this.attempt('getChallengeTopTen', async () =>
        readEach(await read(challenge(challengeId, 'participants'), { orderBy: 'points', last: 5 }), readParticipant),
      )
    },

    /** The participant with the fewest points. */
    getChallengeLoser(this: FirebaseConnector, challengeId: string): Promise<ChallengeParticipant | null> {
      return this.attempt('getChallengeLoser', async () => {
        const selection = { orderBy: 'points', first: 1 }
        const found = await read<Stored<ChallengeParticipant>>(challenge(challengeId, 'participants'), selection)
        const [last] = itemsOf(found)
        return last ? readParticipant(last) : null
      })
    },

    getUserCountForCountry(this: FirebaseConnector, challengeId: string, country: string): Promise<number> {
      return this.attempt(
        'getUserCountForCountry',
        async () => (await read<number>(challenge(challengeId, 'divisions', 'list', country, 'userCount'))) ?? 0,
      )
    },

    getMatchIdsForChallenge(
      this: FirebaseConnector,
      firebaseId: string,
      challengeId: string,
    ): Promise<Record<string, { id: string }> | null> {
      return this.attempt('getMatchIdsForChallenge', () => read(ofUser(firebaseId, challengeId, 'matches')))
    },

    /** The first `count` posts that were released at `start` or later, the newest first. */
    getChallengePostsInBatches(
      this: FirebaseConnector,
      challengeId: string,
      start: number,
      count: number,
    ): Promise<(ChallengePost & { id: string })[]> {
      return this.attempt('getChallengePostsInBatches', async () => {
        const selection = { orderBy: 'releaseDate', from: start, first: count }
        const posts = await readMap<ChallengePost>(challenge(challengeId, 'posts'), selection)
        return Object.entries(posts ?? {})
          .map(([id, post]) => ({ ...post, id }))
          .sort((a, b) => b.releaseDate - a.releaseDate)
      })
    },

    signUpToChallenge(
      this: FirebaseConnector,
      challengeId: string,
      userChallenge: UserChallenge,
      firebaseId: string,
      participant: ChallengeParticipant,
    ): Promise<void> {
      return this.attempt('signUpToChallenge', async () => {
        const place = challenge(challengeId, 'participants', firebaseId)
        const storedParticipant = await read<ChallengeParticipant>(place)
        // Signed up already, with another device: the points of since then count.
        if (storedParticipant?.name) return
        await updateEverywhere({
          [place]: { ...participant, ...storedParticipant },
          [ofUser(firebaseId, challengeId)]: userChallenge,
          ...(userChallenge.country && {
            [challenge(challengeId, 'divisions', 'list', userChallenge.country, 'userCount')]: plus(1),
          }),
          [challenge(challengeId, 'data', 'userCount')]: plus(1),
        })
      })
    },

    saveUserChallengePoints(
      this: FirebaseConnector,
      firebaseId: string,
      challengeId: string,
      country: string,
      points: number,
    ): Promise<void> {
      const ownPoints = challenge(challengeId, 'participants', firebaseId, 'points')
      const ownScore = ofUser(firebaseId, challengeId, 'score')
      let total: number | undefined
      /**
       * When an answer is lost, the cloud's library sends the same again. The cloud refuses that, as the own total is
       * there already while the common ones would grow.
       */
      const gain = async () => {
        const pointsBefore = (await read<number>(ownPoints)) ?? 0
        if (pointsBefore === total) return
        total = pointsBefore + points
        await updateEverywhere({
          [ownPoints]: total,
          [ownScore]: ((await read<number>(ownScore)) ?? 0) + points,
          [challenge(challengeId, 'data', 'totalPoints')]: plus(points),
          ...(country && { [challenge(challengeId, 'divisions', 'list', country, 'points')]: plus(points) }),
        })
      }
      // Two gains at once would both start from the same points.
      return runExclusive('saveUserChallengePoints', () =>
        this.attempt('saveUserChallengePoints', async (once) => {
          await once(() => gain().catch(gain))
          await transact<number>(challenge(challengeId, 'data', 'topScore'), (best) => Math.max(best ?? 0, total ?? 0))
        }),
      )
    },

    saveMatchIdForChallenge(
      this: FirebaseConnector,
      firebaseId: string,
      challengeId: string,
      matchId: string,
    ): Promise<void> {
      return this.attempt('saveMatchIdForChallenge', () =>
        write(ofUser(firebaseId, challengeId, 'matches', matchId), { id: matchId }),
      )
    },
  },
}

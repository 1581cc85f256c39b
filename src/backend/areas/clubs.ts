import { monthKey } from '#/basics/monthKey'
import { AppConfig } from '#/core/AppConfig'
import { DateHelper } from '#/core/DateHelper'
import { ErrorModel } from '#/core/ErrorModel'
import type { PlayerType } from '#/core/GameConstants'
import { MatchModel } from '#/core/records/MatchModel'
import type { UserClubModel } from '#/core/records/UserClubModel'
import type { UserModel } from '#/core/records/UserModel'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { itemsOf, plus, read, type Stored, updateEverywhere, write } from '../database'
import type { FirebaseConnector } from '../FirebaseConnector'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'
import { path } from '../path'
import type { RecordedMatch } from './challengeLeagues'

/** The club as it describes itself, with what its members' live matches have brought it. */
export interface Club {
  name?: string
  matchesCount?: number
  scoreCount?: number
  [field: string]: unknown
}

interface Badge {
  type: number
  /** The step that was reached. */
  score: number
  timestamp: number
}

const badgeKinds = [
  { type: 0, steps: AppConfig.CLUB_GAME_BADGE_STEPS, countOf: (club: Club) => club.matchesCount ?? 0 },
  { type: 1, steps: AppConfig.CLUB_SCORE_BADGE_STEPS, countOf: (club: Club) => club.scoreCount ?? 0 },
]

/** The device's clubs that still have the user as a member: clubs let members go outside the app. */
export async function currentClubs({ logger, firebaseConnector }: FirebaseDatabaseService, user: UserModel) {
  const storedClubs = await new LocalDatabaseService(logger).getUserClubs(user.getId())
  if (storedClubs.length === 0) return storedClubs
  const clubsInCloud = await firebaseConnector.attempt('currentClubs', () =>
    read<object>(path('users', user.getFirebaseId(), 'clubs')),
  )
  return storedClubs.filter((club) => Object.hasOwn(clubsInCloud ?? {}, club.getClubId()))
}

export const clubs = {
  connector: {
    /** The club that a short code stands for. */
    getClubInformation(
      this: FirebaseConnector,
      shortIdentifier: string,
    ): Promise<{ clubId: string; club: Club | null }> {
      return this.attempt('getClubInformation', async () => {
        const clubId = await read<string>(path('clubShortIdentifiers', shortIdentifier))
        if (!clubId) throw ErrorModel.createFromParams(0, 'Invalid league code')
        return { clubId, club: await read<Club>(path('clubs', clubId, 'data')) }
      })
    },

    /** Counts a match for each of the player's clubs. */
    async updateUserClubs(
      this: FirebaseConnector,
      firebaseId: string,
      match: RecordedMatch,
      userClubs: UserClubModel[],
      matchId: string,
      challengeKey: string,
      monthId: string,
    ): Promise<void> {
      for (const club of userClubs) {
        const clubId = club.getClubId()
        if (clubId && matchId && challengeKey && monthId && DateHelper.isInCurrentMonth(club.getInCL())) {
          await this.writeNewChallengeLeagueMatch(clubId, challengeKey, monthId, matchId, match)
          await this.updateChallengeLeagueInfo(clubId, challengeKey, monthId)
        }
        const data = await this.attempt('updateUserClubs', async () => {
          if (!(await read(path('clubs', clubId, 'data')))) return null
          // The cloud refuses to count a match again that the player has noted.
          const lastMatch = path('users', firebaseId, 'clubs', clubId, 'LastMatch')
          if ((await read(lastMatch)) !== matchId)
            await updateEverywhere({
              [lastMatch]: matchId,
              [path('clubs', clubId, 'data', 'matchesCount')]: plus(1),
              [path('clubs', clubId, 'data', 'scoreCount')]: plus(match.score),
            })
          return read<Club>(path('clubs', clubId, 'data'))
        })
        if (!data) continue

        const badges = itemsOf(
          await this.attempt('updateUserClubs', () => read<Stored<Badge>>(path('clubs', clubId, 'badges'))),
        )
        for (const { type, steps, countOf } of badgeKinds) {
          const step = steps.findLast((step) => step <= countOf(data))
          const has = (step: number) => badges.some((badge) => badge.type === type && badge.score >= step)
          // Not awaited: a badge that can't be written is still missing after the next match.
          if (step && !has(step)) this.createBadge(clubId, step, type).catch(() => {})
        }
      }
    },

    createBadge(this: FirebaseConnector, clubId: string, score: number, type: number): Promise<void> {
      return this.attempt('createBadge', () => {
        const key = this.getKey(path('clubs', clubId, 'badges'))
        return write(path('clubs', clubId, 'badges', key), { type, score, timestamp: Date.now() })
      })
    },
  },

  service: {
    /** `time` decides for which month's challenge league the match counts. */
    async updateUserClubs(
      this: FirebaseDatabaseService,
      user: UserModel,
      match: MatchModel,
      userType: PlayerType,
      matchId: string,
      challengeKey: string,
      time: number,
    ): Promise<void> {
      const userClubs = await currentClubs(this, user)
      const entry = MatchModel.serializeForChallengeLeagues(match, userType)
      const monthId = monthKey(time)
      const id = user.getFirebaseId()
      await this.firebaseConnector.updateUserClubs(id, entry, userClubs, matchId, challengeKey, monthId)
    },
  },
}

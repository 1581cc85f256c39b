import { LeagueModel } from '#/core/records/LeagueModel'
import type { UserModel } from '#/core/records/UserModel'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { updateEverywhere, write } from '../database'
import type { FirebaseConnector } from '../FirebaseConnector'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'
import { path } from '../path'

/** Leagues that users have founded themselves. The app only keeps their scores current. */
export const userLeagues = {
  connector: {
    updateLeagueScores(this: FirebaseConnector, firebaseId: string, leagues: LeagueModel[]): Promise<void> {
      return this.attempt('updateLeagueScores', () =>
        updateEverywhere(
          Object.fromEntries(
            leagues.map((league) => [
              path('leagues', league.getLeagueId(), 'members', firebaseId, 'score'),
              league.getScore(),
            ]),
          ),
        ),
      )
    },

    saveUserLeagues(this: FirebaseConnector, user: UserModel, leagues: object[] | null): Promise<void> {
      return this.attempt('saveUserLeagues', () => write(path('users', user.getFirebaseId(), 'userLeagues'), leagues))
    },
  },

  service: {
    async saveUserLeagues(this: FirebaseDatabaseService, user: UserModel): Promise<void> {
      const id = user.getFirebaseId()
      if (!id) return
      const leagues = await new LocalDatabaseService(this.logger).getUserLeagues(user.getId())
      if (leagues.length === 0) return this.firebaseConnector.saveUserLeagues(user, null)
      await Promise.all([
        this.firebaseConnector.updateLeagueScores(id, leagues),
        this.firebaseConnector.saveUserLeagues(user, LeagueModel.serializeMultiple(leagues)),
      ])
    },
  },
}

import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { inTurn } from '#/basics/inTurn'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { ERROR_IDS } from '#/core/errorIds'
import { UserModel } from '#/core/records/UserModel'
import { loadChallengeData } from '#/core/state/actions'
import { challengeKeyOf, renewLeagueEntry } from '#/match/leagueEntry'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'

/** Changes to the current user's record follow each other, so that each begins with what the one before has left. */
export const inProfile = <Result>(work: () => Promise<Result>): Promise<Result> => inTurn('profile', work)

/**
 * Changes how the current user appears. It is done when the device has it; everybody else hears of it as soon as there
 * is a connection.
 */
export async function changeProfile(store: ApplicationStore, change: (user: UserModel) => void): Promise<void> {
  const user = await inProfile(async () => {
    const changed = UserModel.getByValue(store.user)
    change(changed)
    await new LocalDatabaseService(store.logger).updateUser(changed)
    await store.setUser(changed)
    return changed
  })
  const log = (error: unknown) => store.logger.logWarning(error, ERROR_IDS.CHANGEUSERSETTING_SAVE_SETTINGS_PRESSED_02)
  new FirebaseDatabaseService(user, store.logger).updateUsernameAndGenderAndCharacter(user).catch(log)
  renewLeagueEntry(store, user)
    .then((isIn) => isIn && store.stateContainer.dispatch(loadChallengeData(user, challengeKeyOf(store))))
    .catch(log)
}

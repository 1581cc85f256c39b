import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { DateHelper } from '#/core/DateHelper'
import { ERROR_IDS } from '#/core/errorIds'
import { UserModel } from '#/core/records/UserModel'
import { loadChallengeData } from '#/core/state/actions'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'

/**
 * Changes how the current user appears. It is done when the device has it; everybody else hears of it as soon as there
 * is a connection.
 */
export async function changeProfile(store: ApplicationStore, change: (user: UserModel) => void): Promise<void> {
  const user = UserModel.getByValue(store.user)
  change(user)
  await new LocalDatabaseService(store.logger).updateUser(user)
  await store.setUser(user)
  const log = (error: unknown) => store.logger.logWarning(error, ERROR_IDS.CHANGEUSERSETTING_SAVE_SETTINGS_PRESSED_02)
  new FirebaseDatabaseService(user, store.logger).updateUsernameAndGenderAndCharacter(user).catch(log)
  updateChallengeLeagueEntry(store, user).catch(log)
}

/** The standings of this month's challenge have a copy of the name and the jersey. */
async function updateChallengeLeagueEntry({ sponsor, logger, stateContainer }: ApplicationStore, user: UserModel) {
  const leagues = await new LocalDatabaseService(logger).getChallengeLeagues(user.getId())
  if (!user.getFirebaseId() || !leagues.some(({ Accepted }) => DateHelper.isInCurrentMonth(Accepted))) return
  const key = sponsor.getChallenge()?.Key || AppConfig.DEFAULT_CHALLENGE_KEY
  await new FirebaseDatabaseService(user, logger).updateChallengeLeagueEntry(user, Date.now(), key)
  stateContainer.dispatch(loadChallengeData(user, key))
}

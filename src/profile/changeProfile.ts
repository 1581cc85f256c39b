import type { ApplicationStore } from '#/core/ApplicationStore'
import { ERROR_IDS } from '#/core/errorIds'
import type { UserModel } from '#/core/records/UserModel'
import { loadChallengeData } from '#/core/state/actions'
import { challengeKeyOf, renewLeagueEntry } from '#/match/leagueEntry'

/**
 * Changes how the current user appears. It is done when the device has it; everybody else hears of it as soon as there
 * is a connection.
 */
export async function changeProfile(store: ApplicationStore, change: (user: UserModel) => void): Promise<void> {
  await store.changeUser(store.user.getId(), change)
  const { user, logger } = store
  renewLeagueEntry(store, user)
    .then((isIn) => isIn && store.stateContainer.dispatch(loadChallengeData(user, challengeKeyOf(store))))
    .catch((error) => logger.logWarning(error, ERROR_IDS.CHANGEUSERSETTING_SAVE_SETTINGS_PRESSED_02))
}

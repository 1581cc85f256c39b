import type { ApplicationStore } from '#/core/ApplicationStore'
import { isCurrentUser } from '#/core/isCurrentUser'
import type { UserModel } from '#/core/records/UserModel'
import { loadChallengeData } from '#/core/state/actions'
import { challengeKeyOf, hasJoinedThisMonth } from '#/match/leagueEntry'

/**
 * Changes how the current user appears. Resolves when the device has stored it; other users see it after the next
 * upload.
 */
export async function changeProfile(store: ApplicationStore, change: (user: UserModel) => void): Promise<void> {
  const { user } = store
  await store.changeUser(user.getId(), change)
  showInStandings(store, user).catch((error) => store.logger.logWarning(error))
}

/** The standings of the month's challenge have a copy of the name and the jersey, which comes with the upload. */
async function showInStandings(store: ApplicationStore, user: UserModel): Promise<void> {
  const { stateContainer } = store
  await store.requestSync(user)
  if (!isCurrentUser(store, user)) return
  if (store.isConnected && (await hasJoinedThisMonth(store, user)))
    stateContainer.dispatch(loadChallengeData(user, challengeKeyOf(store)))
}

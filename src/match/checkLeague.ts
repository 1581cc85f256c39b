import type { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import type { ApplicationStore } from '#/core/ApplicationStore'
import type { UserModel } from '#/core/records/UserModel'

/** Puts the user into the league that the total score belongs to. */
export async function checkLeague(
  store: ApplicationStore,
  user: UserModel,
  cloud: FirebaseDatabaseService,
): Promise<void> {
  const { leagueId, leaguePoints } = await cloud.checkQuorvoLeagueStatus(user)
  // Who has left meanwhile stays signed out.
  if (store.user.getFirebaseId() !== user.getFirebaseId()) return
  store.user.setQuorvoLeague(leagueId)
  store.user.setQuorvoLeaguePoints(leaguePoints)
  await store.setUser(store.user)
}

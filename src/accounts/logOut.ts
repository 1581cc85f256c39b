import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { PromiseHelper } from '#/basics/PromiseHelper'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { bestEffort } from '#/core/bestEffort'
import { ERROR_IDS } from '#/core/errorIds'
import { type Navigation, START_SCREEN } from '#/core/navigationRef'
import { SharedStorageService } from '#/core/SharedStorageService'
import { removeTickerEventsHandler, setActiveChallenge } from '#/core/state/actions'
import { cancelNotifications } from '#/notifications/cancelNotifications'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { AuthService } from './AuthService'
import { endPushes } from './endPushes'

const LONGEST_UPLOAD = 5000

/** Signs the user out and opens the start screen, whatever fails on the way. */
export async function logOut(store: ApplicationStore, navigation: Navigation): Promise<void> {
  const { user, logger, stateContainer } = store
  const log = (error: unknown) => logger.logWarning(error, ERROR_IDS.MORE_LOGOUT_02)
  // Its next tick would sign the user in again.
  clearInterval(store.statusInterval)
  stateContainer.dispatch(setActiveChallenge(user, ''))
  try {
    if (user.getFirebaseId()) {
      stateContainer.dispatch(removeTickerEventsHandler())
      store.removeStreaksHandler()
      store.removeMatchInviteHandler()
      new FirebaseDatabaseService(user, logger).setUserOffline(user.getFirebaseId()).catch(log)
      // In the background. Unsent changes stay on the device.
      new AuthService(logger).signOut(PromiseHelper.withTimeout(store.requestSync(user), LONGEST_UPLOAD)).catch(log)
    }
    await new LocalDatabaseService(logger).deactivateUsers()
  } catch (error) {
    log(error)
  }
  cancelNotifications(store, user.getId()).catch(log)
  store.isFirstLoad = false
  store.unsetSponsor()
  navigation.navigate('StartStack', { screen: START_SCREEN })
  store.clearUser()
  new SharedStorageService().releaseUser(user.getFirebaseId()).catch(log)
  void bestEffort(logger, () => endPushes(user))
}

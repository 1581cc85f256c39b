import { AuthService } from '#/accounts/AuthService'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { FirebaseStorageService } from '#/backend/FirebaseStorageService'
import { SendinBlueService } from '#/backend/SendinBlueService'
import { codeOf } from '#/basics/codeOf'
import { PromiseHelper } from '#/basics/PromiseHelper'
import { TimeoutHelper } from '#/basics/TimeoutHelper'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { ErrorConstants } from '#/core/ErrorConstants'
import { type Navigation, START_SCREEN } from '#/core/navigationRef'
import { ActionTypes, setActiveChallenge } from '#/core/state/actions'
import { cancelNotifications } from '#/notifications/cancelNotifications'
import { alert } from '#/platform/alerts'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { t } from '#/texts/texts'
import { tellFailure } from '#/ui/popups/tellFailure'

const ATTEMPTS = 3
const LONGEST_WAIT = 30_000
const NO_USER = 2200

/** All that a deletion does, in its order. Each step can be repeated after it failed half-way. */
function stepsFor(store: ApplicationStore): (() => unknown)[] {
  const { user, logger, stateContainer } = store
  const firebaseId = user.getFirebaseId()
  // The device forgets them before the cloud asks for them.
  const [provider, mail, password] = [user.getProvider(), user.getMail(), user.getPassword()]
  const local = [
    () => new SendinBlueService(store).deleteContact(),
    () => {
      // Its next tick would sign the user in again.
      clearInterval(store.statusInterval)
      stateContainer.dispatch(setActiveChallenge(user, ''))
      stateContainer.dispatch({ type: ActionTypes.REMOVE_TICKER_EVENT_HANDLER })
      store.removeStreaksHandler()
      store.removeMatchInviteHandler()
      store.isFirstLoad = false
      store.unsetSponsor()
    },
    () => cancelNotifications(store, user.getId()),
    () => deleteFromDevice(store, user.getId()),
  ]
  if (!firebaseId) return local
  return [
    ...local,
    // First of these: when the session has ended, it signs in again for the others, too.
    () => new FirebaseDatabaseService(user, logger).deleteFirebaseUser(firebaseId),
    () => new FirebaseStorageService().deleteFile(`Users/${firebaseId}/profile-picture.jpg`),
    () => new AuthService(logger).deleteCurrentUser(provider, mail, password, firebaseId),
  ]
}

/** Somebody who is gone already is what was wanted. */
async function deleteFromDevice({ logger }: ApplicationStore, userId: number): Promise<void> {
  try {
    await new LocalDatabaseService(logger).deleteUser(userId)
  } catch (error) {
    if (codeOf(error) !== NO_USER) throw error
  }
}

/**
 * Removes the account from the device and the cloud, and leaves for the start. A step that fails is tried three times;
 * then the device alone forgets the user, who is told so.
 */
export async function deleteAccount(store: ApplicationStore, navigation: Navigation, retry: () => void): Promise<void> {
  if (!store.isConnected) {
    alert(t('ALERT__ERROR_TITLE'), t('ALERT__NO_CONNECTION_MESSAGE'), [
      { text: t('ALERT_BUTTON__RETRY'), onPress: retry },
      { text: t('GLOBAL__OK') },
    ])
    return
  }
  const userId = store.user.getId()
  const steps = stepsFor(store)
  for (let failures = 0; steps.length > 0 && failures < ATTEMPTS; ) {
    try {
      if (!store.isConnected) throw ErrorConstants.FIREBASE.NO_CONNECTION
      await PromiseHelper.rejectAfterTimeout(steps[0](), LONGEST_WAIT)
      steps.shift()
    } catch (error) {
      failures++
      store.logger.logWarning(error ?? 'A step of the deletion got no answer')
      // A connection that is lost for a moment would use up all attempts at once.
      if (failures < ATTEMPTS) await TimeoutHelper.timeout(AppConfig.PAUSE_BEFORE_RETRY)
    }
  }
  const isDone = steps.length === 0
  if (!isDone) await deleteFromDevice(store, userId).catch(() => {})
  navigation.navigate('StartStack', { screen: START_SCREEN })
  store.clearUser()
  if (!isDone) tellFailure()
}

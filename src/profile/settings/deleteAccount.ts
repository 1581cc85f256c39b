import { AuthService } from '#/accounts/AuthService'
import { forgetDeletedUser } from '#/accounts/forgetUser'
import { findAccount } from '#/accounts/signInAnyWay'
import { ask } from '#/backend/asking'
import { BRIEFLY, hurry, whileConnected } from '#/backend/database'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { FirebaseStorageService } from '#/backend/FirebaseStorageService'
import { photoOf } from '#/backend/photoOf'
import { watched } from '#/backend/pulse'
import { SendinBlueService } from '#/backend/SendinBlueService'
import { TimeoutHelper } from '#/basics/TimeoutHelper'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { ErrorConstants } from '#/core/ErrorConstants'
import { isOffline } from '#/core/ErrorModel'
import { extra } from '#/core/extra'
import { isHere } from '#/core/isHere'
import { type Navigation, START_SCREEN } from '#/core/navigationRef'
import type { UserModel } from '#/core/records/UserModel'
import { removeTickerEventsHandler, setActiveChallenge } from '#/core/state/actions'
import { cancelNotifications } from '#/notifications/cancelNotifications'
import { alert } from '#/platform/alerts'
import { t } from '#/texts/texts'
import { tellFailure } from '#/ui/popups/tellFailure'

const ATTEMPTS = 3
/** The account goes also where the mail list or the file store refuses, or keeps silent for so long. */
const EXTRA_PATIENCE_MS = 5000

type Step = () => unknown

/** Everything that the cloud has of the user. The login is last: without it, nobody can delete the rest. */
function cloudSteps(store: ApplicationStore, user: UserModel): Step[] {
  const { logger } = store
  const id = user.getFirebaseId()
  const auth = new AuthService(logger)
  const lookAtConnection = () => {
    if (!store.isConnected) throw ErrorConstants.FIREBASE.NO_CONNECTION
  }
  if (!id) return [lookAtConnection]
  const cloud = new FirebaseDatabaseService(user, logger)
  const mailList = new SendinBlueService(store)
  const extras = [() => mailList.deleteContact(), () => new FirebaseStorageService().deleteFile(photoOf(id))]
  const steps = [
    async () => {
      const tries = extras.map((work) => extra(logger, () => attempt(work, store), EXTRA_PATIENCE_MS))
      const failure = (await Promise.all(tries)).find(isOffline)
      if (failure) throw failure
      // A dead line looks like silence: then they are asked again.
      await cloud.getUserLocale(id)
    },
    () => ask(user, 'deletion', (goOn) => cloud.deleteFirebaseUser(id, goOn)),
    () => auth.deleteCurrentUser(user.getProvider(), user.getMail(), user.getPassword(), id),
  ]
  const asOwner = async (step: Step) => {
    // Whose login is gone has nothing left there.
    if (await findAccount(auth, user)) await step()
  }
  return steps.map((step) => async () => {
    lookAtConnection()
    await hurry()
    await whileConnected(watched(asOwner(step)), BRIEFLY)
  })
}

function deviceSteps(store: ApplicationStore, user: UserModel): Step[] {
  const { logger, stateContainer } = store
  const forget = () => forgetDeletedUser(user, logger)
  // What else is there belongs to the next learner.
  if (!isHere(store, user)) return [forget]
  return [
    () => {
      stateContainer.dispatch(setActiveChallenge(user, ''))
      stateContainer.dispatch(removeTickerEventsHandler())
      store.removeStreaksHandler()
      store.removeMatchInviteHandler()
      store.isFirstLoad = false
      store.unsetSponsor()
    },
    () => cancelNotifications(store, user.getId()),
    forget,
  ]
}

/** Tries a step three times, but only while there is a connection. Gives the failure that remains. */
async function attempt(step: Step, { logger }: ApplicationStore): Promise<unknown> {
  for (let failures = 1; ; failures++)
    try {
      await step()
      return
    } catch (error) {
      logger.logWarning(error)
      if (isOffline(error) || failures === ATTEMPTS) return error
      await TimeoutHelper.timeout(AppConfig.PAUSE_BEFORE_RETRY)
    }
}

/**
 * Removes the account from the cloud, then from the device, and leaves for the start. Without a connection, the user may
 * go on later with the `steps` that are left: nobody can delete an account that the device has forgotten. When the cloud
 * fails for another reason, the device alone forgets the user, who is told so.
 */
export async function deleteAccount(
  store: ApplicationStore,
  navigation: Navigation,
  showBusy: (isBusy: boolean) => void,
  user = store.user,
  steps = cloudSteps(store, user),
): Promise<void> {
  showBusy(true)
  let failure: unknown
  while (steps.length > 0 && !failure) {
    failure = await attempt(steps[0], store)
    if (!failure) steps.shift()
  }
  if (isOffline(failure)) {
    const retry = () => void deleteAccount(store, navigation, showBusy, user, steps)
    alert(t('ALERT__ERROR_TITLE'), t('ALERT__NO_CONNECTION_MESSAGE'), [
      { text: t('ALERT_BUTTON__RETRY'), onPress: retry },
      { text: t('GLOBAL__OK') },
    ])
  } else {
    for (const step of deviceSteps(store, user)) failure = (await attempt(step, store)) ?? failure
    if (isHere(store, user)) {
      navigation.navigate('StartStack', { screen: START_SCREEN })
      store.clearUser()
    }
    if (failure) tellFailure(undefined, failure)
  }
  showBusy(false)
}

import { AuthService } from '#/accounts/AuthService'
import { canLogIn } from '#/accounts/canLogIn'
import { DeletionNote } from '#/accounts/DeletionNote'
import { hasCodeOrMessage } from '#/accounts/describeFailure'
import { findAccount, isLoginRefused, isUnknown } from '#/accounts/findAccount'
import { forgetDeletedUser } from '#/accounts/forgetUser'
import { logOut } from '#/accounts/logOut'
import { isRegisteredElsewhere } from '#/accounts/regainAccount'
import { knownMail } from '#/accounts/startWithUser'
import { withConnectionCheck } from '#/backend/connectionCheck'
import { BRIEFLY, connectNow, whileConnected } from '#/backend/database'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { FirebaseStorageService } from '#/backend/FirebaseStorageService'
import { photoPath } from '#/backend/photoPath'
import { SendinBlueService } from '#/backend/SendinBlueService'
import { sendOnlineOnly } from '#/backend/sendOnlineOnly'
import { signInAnyWay } from '#/backend/signInAnyWay'
import { TimeoutHelper } from '#/basics/TimeoutHelper'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { bestEffort } from '#/core/bestEffort'
import { ErrorConstants } from '#/core/ErrorConstants'
import { isOffline } from '#/core/ErrorModel'
import { isCurrentUser } from '#/core/isCurrentUser'
import { type Navigation, navigate, START_SCREEN } from '#/core/navigationRef'
import type { UserModel } from '#/core/records/UserModel'
import { removeTickerEventsHandler, setActiveChallenge } from '#/core/state/actions'
import { cancelNotifications } from '#/notifications/cancelNotifications'
import { ReminderService } from '#/notifications/ReminderService'
import { alert } from '#/platform/alerts'
import { t } from '#/texts/texts'
import { showFailure } from '#/ui/popups/showFailure'

const ATTEMPTS = 3
/** In ms: the timeout of the mail list and the file store. The account is deleted even if they fail. */
const EXTRA_PATIENCE_MS = 5000

type Step = () => unknown

/** Everything that the cloud has of the user. The login is last: without it, the rest can't be deleted. */
function cloudSteps(store: ApplicationStore, user: UserModel): Step[] {
  const { logger } = store
  const id = user.getFirebaseId()
  const auth = new AuthService(logger)
  const assertConnected = () => {
    if (!store.isConnected) throw ErrorConstants.FIREBASE.NO_CONNECTION
  }
  if (!id) return [assertConnected]
  const cloud = new FirebaseDatabaseService(user, logger)
  const mailList = new SendinBlueService(store)
  const extras = [() => mailList.deleteContact(), () => new FirebaseStorageService().deleteFile(photoPath(id))]
  const steps = [
    async () => {
      const tries = extras.map((work) => bestEffort(logger, () => attempt(work, store), EXTRA_PATIENCE_MS))
      const failure = (await Promise.all(tries)).find(isOffline)
      if (failure) throw failure
      // Fails if the connection is dead, to have them retried.
      await cloud.getUserLocale(id)
    },
    () => sendOnlineOnly(user, 'deletion', erase),
    () => auth.deleteCurrentUser(user.getProvider(), user.getMail(), user.getPassword(), id),
  ]
  const erase = async (goOn: () => void) => {
    const hadBegun = await DeletionNote.exists(user)
    try {
      await cloud.deleteFirebaseUser(id, async () => {
        await DeletionNote.write(user)
        goOn()
      })
    } catch (error) {
      // The cloud still has everything, unless an earlier try has got through.
      if (!hadBegun) await DeletionNote.forget(user)
      throw error
    }
  }
  const asOwner = async (step: Step) => {
    // No login means no data left in the cloud.
    if (await findAccount(auth, user)) await step()
  }
  return steps.map((step) => async () => {
    assertConnected()
    await connectNow()
    await whileConnected(withConnectionCheck(asOwner(step)), BRIEFLY)
  })
}

/** Ends what the app does for the user, and the reminders. */
function partingSteps(store: ApplicationStore, user: UserModel): Step[] {
  const { stateContainer, wantedUser } = store
  // The store belongs to the next user already.
  if (!isCurrentUser(store, user) && wantedUser.getId()) return []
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
    () => new ReminderService().clearSponsorReminders(),
  ]
}

/**
 * Signs in again before anything is deleted: the cloud deletes a login only soon after a sign-in. False when there is no
 * such account any more.
 */
async function signInAnew(store: ApplicationStore, user: UserModel): Promise<boolean> {
  const isRegistered = canLogIn(user)
  if (!user.getFirebaseId()) return true
  if (!user.getPassword()) {
    if (isRegistered) throw ErrorConstants.FIREBASE.WRONG_PASSWORD
    // Such an account can't be logged in to: at least remove it from the device.
    return true
  }
  if (!store.isConnected) throw ErrorConstants.FIREBASE.NO_CONNECTION
  await connectNow()
  try {
    // `AuthService` would take a closed dialog of Google's for a lost connection.
    const { firebaseConnector } = new AuthService(store.logger)
    await whileConnected(withConnectionCheck(signInAnyWay(firebaseConnector, user)), BRIEFLY)
    return true
  } catch (error) {
    if (isUnknown(error)) {
      if (isRegistered || !(await isRegisteredElsewhere(store, user))) return false
    } else if (!isRegistered && isLoginRefused(error)) return true
    throw error
  }
}

/** Says why nothing was deleted. If the login was refused, asks the user to log in again. */
async function giveUp(store: ApplicationStore, user: UserModel, failure: unknown) {
  if (hasCodeOrMessage(failure, ErrorConstants.GOOGLE.LOGIN_CANCELLED_2023.Code)) return
  if (!isLoginRefused(failure)) return showFailure(undefined, failure)
  await DeletionNote.forget(user)
  if (isCurrentUser(store, user)) await logOut(store, { navigate })
  navigate('Login', { loginMail: knownMail(user) })
}

/** Tries a step three times, but only while there is a connection. Returns the last failure. */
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

/** If the sign-in before it fails, `hasBegun` is false: nothing was deleted, and the user stays. */
async function deleteFromCloud(store: ApplicationStore, user: UserModel, steps: Step[]) {
  try {
    if (!(await signInAnew(store, user))) steps.length = 0
  } catch (failure) {
    store.logger.logWarning(failure)
    return { failure, hasBegun: false }
  }
  while (steps.length > 0) {
    const failure = await attempt(steps[0], store)
    if (failure) return { failure, hasBegun: true }
    steps.shift()
  }
  return { hasBegun: true }
}

/** Leads to the list of learners, which can continue a deletion that `isHalfDone`. */
async function leave(
  store: ApplicationStore,
  navigation: Navigation,
  user: UserModel,
  isHalfDone: boolean,
  failure: unknown,
) {
  const forget = async () => {
    await forgetDeletedUser(user, store.logger)
    await DeletionNote.forget(user)
  }
  let remaining = isHalfDone ? undefined : failure
  for (const step of [...partingSteps(store, user), ...(isHalfDone ? [] : [forget])])
    remaining = (await attempt(step, store)) ?? remaining
  if (isCurrentUser(store, user)) {
    navigation.navigate('StartStack', { screen: START_SCREEN })
    store.clearUser()
  }
  if (remaining) showFailure(undefined, remaining)
}

/**
 * Removes the account from the cloud, then from the device, and leaves for the start. Offline, the user may continue
 * later with the `steps` that are left: an account that the device has forgotten can't be deleted. When the cloud fails
 * for another reason, the device alone forgets the user, who is told so.
 */
export async function deleteAccount(
  store: ApplicationStore,
  navigation: Navigation,
  showBusy: (isBusy: boolean) => void,
  user = store.user,
  steps = cloudSteps(store, user),
): Promise<void> {
  showBusy(true)
  const { failure, hasBegun } = await deleteFromCloud(store, user, steps)
  // The cloud may have forgotten the user already: whatever they learnt from now on would be lost.
  const isHalfDone = isOffline(failure) && isCurrentUser(store, user) && (await DeletionNote.exists(user))
  if (isOffline(failure) && !isHalfDone) {
    const retry = () => void deleteAccount(store, navigation, showBusy, user, steps)
    alert(t('ALERT__ERROR_TITLE'), t('ALERT__NO_CONNECTION_MESSAGE'), [
      { text: t('ALERT_BUTTON__RETRY'), onPress: retry },
      { text: t('GLOBAL__OK') },
    ])
  } else if (hasBegun || isHalfDone) await leave(store, navigation, user, isHalfDone, failure)
  else await giveUp(store, user, failure)
  showBusy(false)
}

import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { SendinBlueService } from '#/backend/SendinBlueService'
import { signInAnyWay } from '#/backend/signInAnyWay'
import { isMailAddress } from '#/basics/isMailAddress'
import { PromiseHelper } from '#/basics/PromiseHelper'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { bestEffort } from '#/core/bestEffort'
import { ErrorConstants } from '#/core/ErrorConstants'
import type { Logger } from '#/core/Logger'
import { navigate, whenAtHome } from '#/core/navigationRef'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { UserModel } from '#/core/records/UserModel'
import type { ScreenProps } from '#/core/routes'
import { SharedStorageService } from '#/core/SharedStorageService'
import { startAgain } from '#/core/startAgain'
import { loadUserCourses } from '#/core/state/actions'
import { isSameUser } from '#/core/store/user'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { setCurrentLocale } from '#/texts/texts'
import { AuthService } from './AuthService'
import { canLogIn } from './canLogIn'
import { isLoginRefused, isUnknown } from './findAccount'
import { finishRegistration } from './finishRegistration'
import { isRegisteredElsewhere, prepareAccount, regainAccount } from './regainAccount'

const CLOUD_PATIENCE_MS = 2500
/** When the start has waited for the cloud already. */
const SECOND_PATIENCE_MS = 1000
const SIGN_IN_PATIENCE_MS = 5000
const TEXTS_PATIENCE_MS = 3000

type Outcome =
  | { needsLogin: true; mail: string }
  /** Whether everything that the user's courses need lies on the device. */
  | { needsLogin: false; courses: UserLanguageModel[]; isContentComplete: boolean }

async function signIn(store: ApplicationStore, user: UserModel) {
  const auth = new AuthService(store.logger)
  const { uid } = await signInAnyWay(auth, user)
  // The owner has deleted the account elsewhere, and begun anew under the same address.
  if (uid !== user.getFirebaseId()) throw ErrorConstants.FIREBASE.USER_NOT_FOUND
  await finishRegistration(store, auth, user)
}

/** Whether the cloud answers in time: a connected device may not reach it, as on a train. */
async function reachesCloud({ isConnected, isCloudSilent, commonsLoader, logger }: ApplicationStore) {
  const patience = isCloudSilent ? SECOND_PATIENCE_MS : CLOUD_PATIENCE_MS
  try {
    return isConnected && (await PromiseHelper.withTimeout(commonsLoader.getRemoteEntry(), patience)) !== undefined
  } catch (error) {
    logger.logWarning(error)
    return false
  }
}

/** For a start that hasn't waited for the cloud: what another device has changed still counts once the cloud answers. */
async function syncLate(store: ApplicationStore, user: UserModel): Promise<void> {
  await store.commonsLoader.getRemoteEntry()
  if (!(await prepareAccount(store, user))) return store.requestSync(user)
  await whenAtHome()
  if (isSameUser(store.wantedUser, user)) startAgain(store, { navigate })
}

/**
 * Downloads the user's data after the device has lost all but the account. If that fails, so does the start: otherwise,
 * the user would be asked to choose again what is missing.
 */
async function takeLostRecord(store: ApplicationStore, user: UserModel): Promise<void> {
  try {
    await store.setUser(await new FirebaseDatabaseService(user, store.logger).getUserComplete(user.getFirebaseId()))
  } catch (error) {
    store.clearUser(true)
    throw error
  }
}

/** The address for the login form; '' if generated. */
export const knownMail = (user: UserModel) =>
  canLogIn(user) && user.getProvider() !== AppConfig.PROVIDER.APPLE && isMailAddress(user.getMail())
    ? user.getMail()
    : ''

/** On a bad connection, texts may take a while to load. Until then, the screens show the former language. */
export const speakLanguageOf = (user: UserModel, logger: Logger) =>
  bestEffort(logger, () => setCurrentLocale(user.getLocale()), TEXTS_PATIENCE_MS)

/** Pictures and sounds may follow. Offline, words are enough: the rest can't come. */
async function isContentComplete(store: ApplicationStore, user: UserModel, isOnline: boolean): Promise<boolean> {
  const database = new LocalDatabaseService(store.logger)
  if (!isOnline) return database.wordsForEveryLanguageExist(user)
  const entries = new AsyncStorageService()
  const [hasWords, hasTopics, pendingCourses, ...names] = await Promise.all([
    database.wordsForEveryLanguageExist(user),
    database.topicsAndSubtopicsForEveryLanguageExists(user),
    new SharedStorageService().getPersonalCourses(user.getFirebaseId()),
    entries.getCoursesDisplayNamesTranslations(),
    entries.getCoursesLanguagesTranslations(),
    entries.getCoursesTitlesTranslations(),
  ])
  return hasWords && hasTopics && pendingCourses === null && names.every(Boolean)
}

/** Asks the mail list, which may be slow: don't wait for it. */
export async function checkIfOptInWasDoubleConfirmed(store: ApplicationStore) {
  const { user, logger } = store
  if (!AppConfig.ENABLE_SENDINBLUE || !user.getAcceptedOptInInfo()) return
  if (await new SendinBlueService(store).wasOptInDoubleConfirmed())
    await new LocalDatabaseService(logger).deleteDoubleOptInEvent(user)
}

function askToLogIn(store: ApplicationStore, user: UserModel): Outcome {
  store.clearUser(true)
  // The next start plans them again.
  void bestEffort(store.logger, async () => {
    const { cancelNotifications } = await import('#/notifications/cancelNotifications')
    await cancelNotifications(store, user.getId())
  })
  return { needsLogin: true, mail: knownMail(user) }
}

/**
 * Signs in. Returns "refused" when the user has to log in, "replaced" when there is a new account in place of one that
 * is gone, and otherwise undefined: the user goes on, whatever has failed.
 */
async function signInAtStart(store: ApplicationStore, user: UserModel): Promise<'refused' | 'replaced' | undefined> {
  try {
    await PromiseHelper.rejectAfterTimeout(signIn(store, user), SIGN_IN_PATIENCE_MS)
  } catch (error) {
    store.logger.logWarning(error ?? 'The sign-in takes too long')
    // Google may refuse to renew its sign-in, and accept it later.
    const isLost = typeof user.getPassword() === 'string' ? isLoginRefused : isUnknown
    if (canLogIn(user)) return isLost(error) ? 'refused' : undefined
    if (!isUnknown(error)) return undefined
    if (await isRegisteredElsewhere(store, user)) return 'refused'
    if (await prepareAccount(store, user, true)) return 'replaced'
  }
}

/**
 * Makes a user of this device current, and updates their courses. What lies on the device can be learnt offline and
 * signed out; only missing or refused credentials lead to the login.
 */
export async function startWithUser(store: ApplicationStore, user: UserModel): Promise<Outcome> {
  const log = (error: unknown) => store.logger.logWarning(error)
  await store.setUser(user)
  // Read it before any change: later ones count as unsent.
  const syncBase = user.getFirebaseId()
    ? await new LocalDatabaseService(store.logger).getSyncBase(user).catch(log)
    : undefined
  if (canLogIn(user) && !(user.getPassword() && isMailAddress(user.getMail()))) return askToLogIn(store, user)

  const isOnline = await reachesCloud(store)
  if (isOnline) await prepareAccount(store, user).catch(log)
  const renewedUser = await regainAccount(store, user).catch(log)
  if (renewedUser) return startWithUser(store, renewedUser)
  const signInOutcome = isOnline && user.getFirebaseId() ? await signInAtStart(store, user).catch(log) : undefined
  if (signInOutcome === 'refused') return askToLogIn(store, user)
  if (signInOutcome === 'replaced') return startWithUser(store, user)

  if (syncBase && !syncBase.Beginning && Object.keys(syncBase.Data).length === 0) await takeLostRecord(store, user)
  store.contentLoader.resetProgressAllWords()
  void store.contentLoader.loadCoursesAndWords(store.user, store.loadCatalogue())
  await speakLanguageOf(user, store.logger)
  await store.loadPersonalSponsor(user)
  await store.loadCourseNames().catch(log)
  if (isOnline) await store.syncUser(store.user)
  else if (user.getFirebaseId()) syncLate(store, user).catch(log)
  const contentCheck = isContentComplete(store, store.user, isOnline)
  if (isOnline) checkIfOptInWasDoubleConfirmed(store).catch(log)
  const courses = await new LocalDatabaseService(store.logger).getUserLanguages(store.user)
  return { needsLogin: false, courses, isContentComplete: await contentCheck }
}

/** What the main app shows first. */
export function loadMainData(store: ApplicationStore): void {
  const { user, sponsor, contentLoader, logger } = store
  store.stateContainer.dispatch(loadUserCourses(user))
  if (AppConfig.ENABLE_SENDINBLUE && user.getAcceptedOptInInfo())
    void new SendinBlueService(store).updateAppLastOpened()
  contentLoader.loadMilestones(sponsor.getSponsorID()).catch((error) => logger.logWarning(error))
}

export function goToTicker(store: ApplicationStore, navigation: ScreenProps['navigation']): void {
  loadMainData(store)
  navigation.navigate('MainAppStack')
}

/** For users whose courses can't be loaded. */
export function goToCourseChoice(store: ApplicationStore, navigation: ScreenProps['navigation']): void {
  goToTicker(store, navigation)
  navigation.navigate('AddCourse')
}

const FLAG_PROPERTIES = {
  introduction_with_new_exercise: 'ShowNewIntroduction',
  new_course_structure: 'ShowNewCourseStructure',
  popUp_to_deactivate_written_exercises: 'ShowTurnOffExercises',
  microphone_in_first_training: 'ShowMicrophoneFirstTraining',
}

/** Tells analytics which variants the user sees. */
export async function reportVariants(store: ApplicationStore): Promise<void> {
  for (const [property, flag] of Object.entries(FLAG_PROPERTIES))
    store.logger.setUserProperties({ [property]: await store.remoteConfigService.getTestValue(flag) })
}

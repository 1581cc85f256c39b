import { AuthService } from '#/accounts/AuthService'
import { hasCodeOrMessage } from '#/accounts/describeFailure'
import { isLoginRefused } from '#/accounts/findAccount'
import { forgetUser } from '#/accounts/forgetUser'
import { registerAnonymously } from '#/accounts/registerAnonymously'
import { whileConnected } from '#/backend/database'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { PromiseHelper } from '#/basics/PromiseHelper'
import { AppConfig } from '#/core/AppConfig'
import { ErrorConstants } from '#/core/ErrorConstants'
import { ERROR_IDS } from '#/core/errorIds'
import { EVENT_NAMES } from '#/core/eventNames'
import { LanguageTables } from '#/core/LanguageTables'
import type { Logger } from '#/core/Logger'
import { UserModel } from '#/core/records/UserModel'
import { SharedStorageService } from '#/core/SharedStorageService'
import { showMessage } from '#/core/showMessage'
import { offerLanguageTest } from '#/placement/offerLanguageTest'
import { checkUserName, MAX_LENGTH_AT_WORK } from '#/profile/userNames'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { getCurrentLocale, setCurrentLocale } from '#/texts/texts'
import { showFailure } from '#/ui/popups/showFailure'
import { noteTopics } from '../addCourse'
import { languagesOf } from '../courseOffer'
import { chosenJersey, type Flow, STAGE, type State } from './flow'
import { loginWithMail } from './login'
import { findWayBack } from './users'

const REMOVAL_PATIENCE_MS = 5000
/** A community with more courses lets its people choose. */
const MAX_GIVEN_COURSES = 3

const coursesOf = ({ sponsors, sponsorID }: State) => {
  const offered = sponsors[sponsorID ?? 0]?.getCourses()
  if (offered?.length) return offered
  return [{ Language: getCurrentLocale() === 'en' ? 'Deutsch' : 'English', Title: 'Beginner' }]
}

const displayCode = ({ availableDisplayLanguages, selectedDisplayLanguage }: State) =>
  availableDisplayLanguages[selectedDisplayLanguage]?.langCode ?? 'en'

/** The courses that can be learnt from the language of the interface. */
export const openCourses = (state: State) =>
  state.availableCourses.filter((course) => course.getAvailable()?.includes(displayCode(state)))

export const openLanguages = (state: State) => languagesOf(openCourses(state))

const codesOf = (languages: string[]) => languages.map((language) => LanguageTables.LLONGTOL[language])

/** Part of the onboarding that the user waits for. */
interface Step extends Flow {
  /** Throws once the learner has been told that there is no connection: they may have begun the step again. */
  checkTime(): void
}

/** Runs one step at a time, as long as there is a connection. */
async function runStep(flow: Flow, work: (step: Step) => Promise<void>): Promise<void> {
  const { store, change } = flow
  if (flow.state.goOnDisabled) return
  let isLate = false
  const step: Step = {
    ...{ store, navigation: flow.navigation },
    get state() {
      return flow.state
    },
    change(changes) {
      step.checkTime()
      change(changes)
    },
    checkTime() {
      if (isLate) throw new Error('The step was given up')
    },
  }
  change({ goOnDisabled: true })
  try {
    await whileConnected(work(step))
  } catch (error) {
    store.logger.logWarning(error, ERROR_IDS.PRESTART_START_01)
    // The password of a prepared account may have changed since its link was made.
    showFailure(isLoginRefused(error) ? 'ALERT__AN_ERROR_OCCURED_TITLE' : 'ALERT__NO_CONNECTION_MESSAGE', error)
  } finally {
    isLate = true
    change({ goOnDisabled: false })
  }
}

let visitorAccount: ReturnType<typeof registerAnonymously> | undefined

/** An anonymous account. A retry while the cloud still makes it returns the same one. */
function getVisitorAccount(logger: Logger) {
  visitorAccount ??= registerAnonymously(logger).catch((error) => {
    visitorAccount = undefined
    throw error
  })
  return visitorAccount
}

/** Signs in to the prepared account, or makes an anonymous one. */
async function makeAccount({ store, state }: Flow, user: UserModel): Promise<'made' | 'known'> {
  const { logger } = store
  const { registration } = state
  if (registration) {
    const [mail, password] = [registration.getMail(), registration.getPassword()]
    user.setFirebaseId((await new AuthService(logger).signInWithMail(mail, password)).uid)
    user.setMail(mail)
    user.setPassword(password)
    user.setProvider(AppConfig.PROVIDER.MAIL)
    try {
      await new FirebaseDatabaseService(user, logger).getUserDetails(user.getFirebaseId())
      return 'known'
    } catch (error) {
      // Only this error means that the account has no data; a lost connection doesn't.
      if (!hasCodeOrMessage(error, ErrorConstants.FIREBASE.NO_USERDATA_STORED.Message)) throw error
      logger.logEvent('onboarding_with_reg_object_user_already_exists')
    }
  } else {
    const { uid, mail, password } = await getVisitorAccount(logger)
    user.setFirebaseId(uid)
    user.setMail(mail)
    user.setPassword(password)
    user.setProvider(AppConfig.PROVIDER.ANONYMOUS)
  }
  new AsyncStorageService().setUserCreationDate(user.getFirebaseId()).catch((error) => logger.logWarning(error))
  return 'made'
}

/** Makes the user the current one of this device. Another window may have deleted them during onboarding. */
async function keepLearner({ store, change }: Flow, user: UserModel, sponsorId: number): Promise<UserModel> {
  const database = new LocalDatabaseService(store.logger)
  const isKnown = (await database.getUserByFirebaseId(user.getFirebaseId()))?.getId() === user.getId()
  if (isKnown) await database.updateUser(user)
  const learner = isKnown ? user : await database.createNewUser(user)
  await database.activateUser(learner)
  await database.setPersonalSponsor(learner.getId(), sponsorId)
  await database.createUserTablesWithoutUserLanguage(learner)
  await store.setUser(learner)
  change({ user: learner })
  return learner
}

/** Makes a user of this device from the filled-in profile. Null if the prepared account is in use already. */
async function makeLearner(step: Step, sponsorId: number): Promise<UserModel | null> {
  const { store, state } = step
  const user = state.user ? UserModel.getByValue(state.user) : new UserModel()
  user.setName(state.userName)
  user.setGender(state.selectedGender)
  user.setCharacter(chosenJersey(state, sponsorId, state.selectedGender))
  user.setLocale(displayCode(state))
  user.setDeviceCountry(store.deviceCountry || 'DE')
  // Without a course, the next start deletes the user: the cloud doesn't know them yet.
  user.setOnboardingCompleted(false)
  if (!state.user) {
    const account = await makeAccount(step, user)
    step.checkTime()
    if (account === 'known') return null
    const storedUser = await new LocalDatabaseService(store.logger).getUserByFirebaseId(user.getFirebaseId())
    if (storedUser) {
      user.setId(storedUser.getId())
      user.setOnboardingCompleted(storedUser.getOnboardingCompleted())
    }
  }
  const learner = await keepLearner(step, user, sponsorId)
  visitorAccount = undefined
  store.logger.logEvent('app_started_with_mother_language', { lang: learner.getLocale() })
  return learner
}

export async function startWithNewUser(flow: Flow): Promise<void> {
  const { store, change } = flow
  const { sponsorID, registration, userName } = flow.state
  if (!checkUserName(userName, { maxLength: MAX_LENGTH_AT_WORK })) return
  if (!sponsorID) return showMessage('ALERT__ERROR_TITLE', 'ALERT__AN_ERROR_OCCURED_TITLE')
  let hasProfile = false
  await runStep(flow, async (step) => {
    if (!store.isConnected) throw ErrorConstants.FIREBASE.NO_CONNECTION
    if (await makeLearner(step, sponsorID)) await chooseFirstCourse(step)
    else hasProfile = true
  })
  if (!hasProfile || !registration) return
  change({ loginMail: registration.getMail(), loginPassword: registration.getPassword() })
  await loginWithMail(flow)
  showMessage('ALERT__ERROR_E_MAIL_IN_USE_GO_LOGIN_TITLE', 'ALERT__ERROR_E_MAIL_IN_USE_GO_LOGIN_MESSAGE')
}

/** Offers a test, or else takes all of few courses, or lets the user choose. */
async function chooseFirstCourse(step: Step) {
  const { store, state, change } = step
  store.keepUnfollowedLink()
  const languageTest = await offerLanguageTest(store, state.selectedTargetLanguage)
  if (languageTest) return change({ languageTest, stage: STAGE.SHORT_LANGUAGE_TEST_INFO })
  const communityCourses = coursesOf(step.state)
  if (communityCourses.length <= MAX_GIVEN_COURSES) {
    const open = openCourses(step.state)
    // The community's first one is what its people begin with.
    const coursesToTake = communityCourses.flatMap(
      ({ Language, Title }) =>
        open.find((course) => course.getLanguage() === Language && course.getTitle() === Title) ?? [],
    )
    await takeCourses(
      step,
      coursesToTake.map((course) => [course.getLanguage(), course.getTitle()]),
      codesOf(communityCourses.map(({ Language }) => Language)).filter((code) => code !== displayCode(step.state)),
    )
  } else {
    const languages = openLanguages(step.state)
    const [selectedTargetLanguage] = languages
    if (languages.length === 1) change({ selectedTargetLanguage, stage: STAGE.CHOOSE_COURSE })
    else change({ availableLanguages: languages, stage: STAGE.TARGET_LANGUAGE })
  }
  store.logger.logEvent(EVENT_NAMES.ONBOARDING_LOAD_DATA)
}

/** Adds the new user's courses, and saves the user in the cloud. The dictionary begins with `languages`. */
async function takeCourses(
  step: Step,
  courses: [language: string, title: string][],
  languages: (string | undefined)[],
) {
  const { store, state, change } = step
  const { logger } = store
  const database = new LocalDatabaseService(logger)
  const userCopy = UserModel.getByValue(store.user)
  userCopy.setOnboardingCompleted(true)
  const user = await keepLearner(step, userCopy, state.sponsorID ?? 0)
  // Courses of an earlier try, which didn't reach the cloud.
  for (const earlier of await database.getUserLanguages(user))
    await database.deleteUserLanguage(user.getId(), earlier.getLanguage(), earlier.getTitle())
  for (const [language, title] of courses) {
    await database.addUserLanguage(user, language, title)
    await noteTopics(database, user, { language, title }).catch((error) => logger.logWarning(error))
  }
  const cloud = new FirebaseDatabaseService(user, logger)
  await cloud.saveUserInitial(user, state.registration?.getValidated() ?? 0)
  step.checkTime()
  if (state.registration)
    try {
      // Without a connection it follows later.
      await PromiseHelper.withTimeout(cloud.removeRegistrationsObject(user.getFirebaseId()), REMOVAL_PATIENCE_MS)
    } catch (error) {
      logger.logWarning(error)
      await forgetUser(user, logger)
      store.clearUser()
      const wayBack = await findWayBack(step)
      return change({ ...wayBack, stage: STAGE.LOGIN, user: null, registration: null, sponsorID: null })
    }
  const taken = await database.getUserLanguages(user)
  // Without courses, the last stage only follows a download: start one.
  if (taken.length === 0) void store.contentLoader.loadCoursesAndWords(user, store.loadCatalogue())
  change({ courses: taken, stage: STAGE.CONTENT_LOADING })
  const shared = new SharedStorageService()
  await shared.setUser(user)
  await shared.setDictionaryLanguages(languages)
}

/** All people of this community learn this course, too. */
const CLEANING_COMMUNITY = 100_017
const CLEANING_COURSE: [language: string, title: string] = ['Deutsch', 'Reinigung']

export const isExtraCourse = ({ sponsorID }: State, language: string, title: string): boolean =>
  sponsorID === CLEANING_COMMUNITY && language === CLEANING_COURSE[0] && title === CLEANING_COURSE[1]

export const goOnWithCourseSelected = (flow: Flow, language: string, title: string): Promise<void> =>
  runStep(flow, async (step) => {
    const { store, state } = step
    if (!store.isConnected) throw ErrorConstants.FIREBASE.NO_CONNECTION
    const extra = state.sponsorID === CLEANING_COMMUNITY ? [CLEANING_COURSE] : []
    const courses = [[language, title] as [string, string], ...extra]
    await takeCourses(step, courses, codesOf(courses.map(([learnt]) => learnt)))
    store.logger.logEvent(EVENT_NAMES.ONBOARDING_COMPLETE_PROFILE_SPONSOR, { sponsorID: state.sponsorID })
  })

/** Completes the profile of a user who has an account, but hasn't learnt yet. */
export async function goOnWithProfile(flow: Flow): Promise<void> {
  const { store, state, change } = flow
  const { logger } = store
  if (state.goOnDisabled || !checkUserName(state.userName, { earlier: store.user.getName() })) return
  change({ goOnDisabled: true })
  try {
    const character = chosenJersey(state, store.sponsor.getSponsorID(), 'w')
    await store.changeUser(store.user.getId(), (user) => {
      user.setName(state.userName)
      user.setCharacter(character)
    })
    await setCurrentLocale(store.user.getLocale())
    change({ stage: STAGE.CONTENT_LOADING, courses: [] })
  } catch (error) {
    logger.logWarning(error)
    showFailure('ALERT__AN_ERROR_OCCURED_TITLE', error)
  } finally {
    change({ goOnDisabled: false })
  }
}

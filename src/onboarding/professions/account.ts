import { AuthService } from '#/accounts/AuthService'
import { hasMark } from '#/accounts/describeFailure'
import { registerAnonymously } from '#/accounts/registerAnonymously'
import { isRefusal } from '#/accounts/signInAnyWay'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { PromiseHelper } from '#/basics/PromiseHelper'
import { AppConfig } from '#/core/AppConfig'
import { ErrorConstants } from '#/core/ErrorConstants'
import { ERROR_IDS } from '#/core/errorIds'
import { EVENT_NAMES } from '#/core/eventNames'
import { LanguageTables } from '#/core/LanguageTables'
import { UserModel } from '#/core/records/UserModel'
import { SharedStorageService } from '#/core/SharedStorageService'
import { renewLeagueEntry } from '#/match/leagueEntry'
import { offerLanguageTest } from '#/placement/offerLanguageTest'
import { checkUserName } from '#/profile/userNames'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { getCurrentLocale, setCurrentLocale } from '#/texts/texts'
import { languagesOf } from '../courseOffer'
import { tell } from './alerts'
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

/** Signs in to the prepared account, or makes one that nobody has to log in to. */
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
      // A failed connection doesn't mean that there is nothing to lose.
      if (!hasMark(error, ErrorConstants.FIREBASE.NO_USERDATA_STORED.Message)) throw error
      logger.logEvent('onboarding_with_reg_object_user_already_exists')
    }
  } else {
    const { uid, mail, password } = await registerAnonymously(logger)
    user.setFirebaseId(uid)
    user.setMail(mail)
    user.setPassword(password)
    user.setProvider(AppConfig.PROVIDER.ANONYMOUS)
  }
  new AsyncStorageService().setUserCreationDate(user.getFirebaseId()).catch((error) => logger.logWarning(error))
  return 'made'
}

/** Makes the learner the current one of this device. Another window may have deleted somebody who still chooses. */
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

/** From the filled-in profile to a learner on this device. */
async function makeLearner(flow: Flow, sponsorId: number): Promise<UserModel | null> {
  const { store, state } = flow
  const user = state.user ? UserModel.getByValue(state.user) : new UserModel()
  user.setName(state.userName)
  user.setGender(state.selectedGender)
  user.setCharacter(chosenJersey(state, sponsorId, state.selectedGender))
  user.setLocale(displayCode(state))
  user.setDeviceCountry(store.deviceCountry || 'DE')
  // Whoever leaves before the course is chosen begins again: the cloud doesn't know them yet.
  user.setOnboardingCompleted(false)
  if (!state.user) {
    if ((await makeAccount(flow, user)) === 'known') return null
    const earlier = await new LocalDatabaseService(store.logger).getUserByFirebaseId(user.getFirebaseId())
    if (earlier) {
      user.setId(earlier.getId())
      user.setOnboardingCompleted(earlier.getOnboardingCompleted())
    }
  }
  const learner = await keepLearner(flow, user, sponsorId)
  store.logger.logEvent('app_started_with_mother_language', { lang: learner.getLocale() })
  return learner
}

export async function startWithNewUser(flow: Flow): Promise<void> {
  const { store, state, change } = flow
  const { sponsorID, registration } = state
  if (state.goOnDisabled || !checkUserName(state.userName)) return
  if (!sponsorID) return tell('ALERT__ERROR_TITLE', 'ALERT__AN_ERROR_OCCURED_TITLE')
  change({ goOnDisabled: true })
  try {
    if (!store.isConnected) throw ErrorConstants.FIREBASE.NO_CONNECTION
    const learner = await makeLearner(flow, sponsorID)
    if (!learner && registration) {
      change({ loginMail: registration.getMail(), loginPassword: registration.getPassword() })
      await loginWithMail(flow)
      return tell('ALERT__ERROR_E_MAIL_IN_USE_GO_LOGIN_TITLE', 'ALERT__ERROR_E_MAIL_IN_USE_GO_LOGIN_MESSAGE')
    }
    const languageTest = await offerLanguageTest(store, flow.state.selectedTargetLanguage)
    if (languageTest) return change({ languageTest, stage: STAGE.SHORT_LANGUAGE_TEST_INFO })
    const offered = coursesOf(flow.state)
    if (offered.length <= MAX_GIVEN_COURSES) {
      const given = openCourses(flow.state).filter((course) =>
        offered.some(({ Language, Title }) => Language === course.getLanguage() && Title === course.getTitle()),
      )
      await takeCourses(
        flow,
        given.map((course) => [course.getLanguage(), course.getTitle()]),
        codesOf(offered.map(({ Language }) => Language)).filter((code) => code !== displayCode(flow.state)),
      )
    } else {
      const languages = openLanguages(flow.state)
      const [selectedTargetLanguage] = languages
      if (languages.length === 1) change({ selectedTargetLanguage, stage: STAGE.CHOOSE_COURSE })
      else change({ availableLanguages: languages, stage: STAGE.TARGET_LANGUAGE })
    }
    store.logger.logEvent(EVENT_NAMES.ONBOARDING_LOAD_DATA)
  } catch (error) {
    store.logger.logWarning(error, ERROR_IDS.PRESTART_START_01)
    // The password of a prepared account may have changed since its link was made.
    tell('ALERT__ERROR_TITLE', isRefusal(error) ? 'ALERT__AN_ERROR_OCCURED_TITLE' : 'ALERT__NO_CONNECTION_MESSAGE')
  } finally {
    change({ goOnDisabled: false })
  }
}

/** Gives the new learner these courses, and the cloud the learner. The dictionary begins with `languages`. */
async function takeCourses(
  flow: Flow,
  courses: [language: string, title: string][],
  languages: (string | undefined)[],
) {
  const { store, state, change } = flow
  const { logger } = store
  const database = new LocalDatabaseService(logger)
  const chosen = UserModel.getByValue(store.user)
  chosen.setOnboardingCompleted(true)
  const user = await keepLearner(flow, chosen, state.sponsorID ?? 0)
  for (const [language, title] of courses) await database.addUserLanguage(user, language, title)
  const cloud = new FirebaseDatabaseService(user, logger)
  await cloud.saveUserInitial(user, state.registration?.getValidated() ?? 0)
  if (state.registration)
    try {
      // Without a connection it follows later.
      await PromiseHelper.withTimeout(cloud.removeRegistrationsObject(user.getFirebaseId()), REMOVAL_PATIENCE_MS)
    } catch (error) {
      logger.logWarning(error)
      await database.deleteUser(user.getId())
      store.clearUser()
      const wayBack = await findWayBack(flow)
      return change({ ...wayBack, stage: STAGE.LOGIN, user: null, registration: null, sponsorID: null })
    }
  const taken = await database.getUserLanguages(user)
  // The last stage has to follow a loading that comes to an end.
  if (taken.length === 0) void store.contentLoader.loadCoursesAndWords(user, store.commonsLoaderTask)
  change({ courses: taken, stage: STAGE.CONTENT_LOADING })
  const shared = new SharedStorageService()
  await shared.setUser(user)
  await shared.setDictionaryLanguages(languages)
}

/** One community's people all learn this, too. */
const CLEANING_COMMUNITY = 100_017
export const CLEANING_COURSE: [language: string, title: string] = ['Deutsch', 'Reinigung']

export const isExtraCourse = ({ sponsorID }: State, language: string, title: string): boolean =>
  sponsorID === CLEANING_COMMUNITY && language === CLEANING_COURSE[0] && title === CLEANING_COURSE[1]

export async function goOnWithCourseSelected(flow: Flow, language: string, title: string): Promise<void> {
  const { store, state, change } = flow
  if (state.goOnDisabled) return
  change({ goOnDisabled: true })
  try {
    if (!store.isConnected) throw ErrorConstants.FIREBASE.NO_CONNECTION
    const extra = state.sponsorID === CLEANING_COMMUNITY ? [CLEANING_COURSE] : []
    const courses = [[language, title] as [string, string], ...extra]
    await takeCourses(flow, courses, codesOf(courses.map(([learnt]) => learnt)))
    store.logger.logEvent(EVENT_NAMES.ONBOARDING_COMPLETE_PROFILE_SPONSOR, { sponsorID: state.sponsorID })
  } catch (error) {
    store.logger.logWarning(error, ERROR_IDS.PRESTART_START_01)
    tell('ALERT__ERROR_TITLE', 'ALERT__NO_CONNECTION_MESSAGE')
  } finally {
    change({ goOnDisabled: false })
  }
}

/** Completes the profile of somebody who has an account, but hasn't learnt yet. */
export async function goOnWithProfile(flow: Flow): Promise<void> {
  const { store, state, change } = flow
  const { logger } = store
  if (state.goOnDisabled || !checkUserName(state.userName)) return
  change({ goOnDisabled: true })
  try {
    const user = UserModel.getByValue(store.user)
    user.setName(state.userName)
    user.setCharacter(chosenJersey(state, store.sponsor.getSponsorID(), 'w'))
    user.setActive(true)
    await new LocalDatabaseService(logger).updateUser(user)
    await store.setUser(user)
    await setCurrentLocale(user.getLocale())
    renewLeagueEntry(flow.store, user).catch((error) => logger.logWarning(error))
    change({ stage: STAGE.CONTENT_LOADING, courses: [] })
    new FirebaseDatabaseService(user, logger)
      .updateUsernameAndGenderAndCharacter(user)
      .catch((error) => logger.logWarning(error, ERROR_IDS.CHANGEUSERSETTING_SAVE_SETTINGS_PRESSED_02))
  } catch (error) {
    logger.logWarning(error)
    tell('ALERT__ERROR_TITLE', 'ALERT__AN_ERROR_OCCURED_TITLE')
  } finally {
    change({ goOnDisabled: false })
  }
}

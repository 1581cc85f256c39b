import { AuthService } from '#/accounts/AuthService'
import { hasCodeOrMessage } from '#/accounts/describeFailure'
import { beginSignIn, enterAccount } from '#/accounts/enterAccount'
import { isLoginRefused } from '#/accounts/findAccount'
import { signInAsTyped } from '#/accounts/signInAsTyped'
import { whileConnected } from '#/backend/database'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { isUsualMailAddress } from '#/basics/isMailAddress'
import { randomBelow } from '#/basics/random'
import { AppConfig } from '#/core/AppConfig'
import { ErrorConstants } from '#/core/ErrorConstants'
import { RegistrationModel } from '#/core/records/RegistrationModel'
import { UserModel } from '#/core/records/UserModel'
import { openLink } from '#/platform/links'
import { offerToStorePassword } from '#/platform/passwordOffer'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { setCurrentLocale, t } from '#/texts/texts'
import { loadSponsors } from './community'
import { type Flow, jerseysOf, STAGE } from './flow'
import { checkRegistration } from './registration'
import { showSignInFailure } from './showSignInFailure'

const { INVALID_EMAIL, NO_CONNECTION, NO_USERDATA_STORED, WRONG_PASSWORD } = ErrorConstants.FIREBASE
/** Accounts made since then know when their owner began. */
const FIRST_WITH_TIMESTAMP = Date.UTC(2021, 4, 1)

export async function loginWithMail(flow: Flow): Promise<void> {
  const { store, state, change } = flow
  const { loginMail: mail, loginPassword: typed } = state
  const account = new UserModel()
  const cancelLogin = () => {
    // Ignore what the sign-in still returns.
    beginSignIn(store)
    change({ stage: STAGE.LOGIN, loadingText: null, cancelLogin: null })
  }
  const isWanted = () => flow.state.cancelLogin === cancelLogin
  change({ cancelLogin })
  try {
    if (!isUsualMailAddress(mail)) throw INVALID_EMAIL
    if (!typed) throw WRONG_PASSWORD
    if (!store.isConnected) throw NO_CONNECTION
    offerToStorePassword()
    change({ loadingText: 'MESSAGE_ONBOARDING__SYNCHRONIZE_USER_DATA' })
    void store.services.loadMainApp()
    const signedIn = await signInAsTyped(new AuthService(store.logger), mail, typed)
    account.setFirebaseId(signedIn.account.uid)
    account.setMail(signedIn.account.email ?? mail)
    account.setPassword(signedIn.password)
    if (isWanted()) await goOnWithUser(flow, account, isWanted)
  } catch (error) {
    if (!isWanted()) return
    if (hasCodeOrMessage(error, NO_USERDATA_STORED.Message) && (await goOnWithRegistration(flow, account, isWanted)))
      return
    cancelLogin()
    // Clear the hidden field: typing appends to it.
    if (isLoginRefused(error)) change({ loginPassword: '' })
    showSignInFailure(error)
  } finally {
    if (isWanted()) change({ cancelLogin: null })
  }
}

/** An account that a company has prepared has no data before its owner's onboarding. False when none was prepared. */
async function goOnWithRegistration(flow: Flow, account: UserModel, isWanted: () => boolean): Promise<boolean> {
  const uid = account.getFirebaseId()
  const cloud = new FirebaseDatabaseService(account, flow.store.logger)
  const prepared = await cloud.getRegistrationsObject(uid).catch(() => null)
  if (!isWanted()) return true
  if (!prepared?.companyId) return false
  // No login any more.
  flow.change({ cancelLogin: null })
  if (prepared.languageCode) await setCurrentLocale(prepared.languageCode)
  const password = account.getPassword() as string
  const registration = RegistrationModel.createFromParams(
    uid,
    account.getMail(),
    password,
    prepared.companyId,
    prepared.validated,
  )
  if (!(await checkRegistration(flow, registration))) flow.change({ stage: STAGE.LOGIN, loadingText: null })
  return true
}

async function goOnWithUser(flow: Flow, account: UserModel, isWanted: () => boolean) {
  const { store, change } = flow
  const outcome = await whileConnected(enterAccount(store, account, beginSignIn(store)))
  if (outcome === 'overtaken' || !isWanted()) return
  if (outcome === 'other edition') {
    change({ stage: STAGE.LOGIN, loadingText: null })
    return showSwitchAppPopup(flow)
  }
  const { user, logger } = store
  const cloud = new FirebaseDatabaseService(user, logger)
  const score = finishRecord(flow).then(() => cloud.getUserScore(user.getFirebaseId()))
  const hasLearnt = await whileConnected(score)
  if (!isWanted()) return
  if (hasLearnt) return change({ stage: STAGE.CONTENT_LOADING, courses: [], loadingText: null })
  const [personal] = await new LocalDatabaseService(logger).checkPersonalSponsor(user.getId())
  await loadSponsors(flow, personal?.SponsorID)
  // A new device knew no companies until now.
  await store.loadPersonalSponsor(user)
  if (!isWanted()) return
  const sponsorId = store.sponsor.getSponsorID()
  const chosenTrikot = randomBelow(jerseysOf(flow.state, sponsorId, 'w').length)
  change({ stage: STAGE.PROFILE_NEW, chosenTrikot, userName: user.getName() ?? '', loadingText: null })
}

/** Adds what the user's record may still lack. */
async function finishRecord(flow: Flow) {
  const { store } = flow
  const { user, logger } = store
  const made = Date.parse(
    (await new AuthService(logger).getCurrentUser(user.getFirebaseId()))?.metadata.creationTime ?? '',
  )
  const needsTimestamp = !user.getOnboardingTimestamp() && made > FIRST_WITH_TIMESTAMP
  await store.changeUser(user.getId(), (record) => {
    if (needsTimestamp) record.setOnboardingTimestamp(Date.now())
    // The next start deletes users where this is still false.
    record.setOnboardingCompleted(true)
  })
  await forgetAcceptedTerms(flow, made).catch((error) => logger.logWarning(error))
}

/** An account that is newer than the latest terms has accepted them. */
async function forgetAcceptedTerms({ store }: Flow, accountMade: number) {
  const entries = new AsyncStorageService()
  if (!(await entries.getShowTermsAndConditionsPopup())) return
  const ofTerms = Number(await store.commonsLoader.getRemoteEntry('TermsAndConditionsTimestamp'))
  if (ofTerms > 0 && accountMade > ofTerms) await entries.setShowTermsAndConditionsPopup(false)
}

function showSwitchAppPopup({ navigation }: Flow) {
  navigation.navigate('OnboardingFeldorNavigateablePopupCenter', {
    header: t('ALERT_BUSINESS_LOGIN__NO_COMPANY_TITLE'),
    infoText: t('ALERT_BUSINESS_LOGIN__NO_COMPANY_MESSAGE'),
    primaryButtonText: t('ALERT_LOGIN__ERROR_COMPANY_GO_TO_QUORVO'),
    primaryButtonAfterClose: () => void openLink(AppConfig.OTHER_EDITION_LINK),
    secondaryButtonText: t('BUTTON_BADGES__CLOSE'),
    secondaryButtonStyle: 'flat',
  })
}

import { Keyboard, View } from 'react-native'
import type { AccountRecord } from '#/backend/areas/accounts'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { FirebaseStorageService } from '#/backend/FirebaseStorageService'
import { photoPath } from '#/backend/photoPath'
import { isUsualMailAddress } from '#/basics/isMailAddress'
import { AppConfig } from '#/core/AppConfig'
import { bestEffort } from '#/core/bestEffort'
import { ErrorConstants } from '#/core/ErrorConstants'
import { ERROR_IDS } from '#/core/errorIds'
import { EVENT_NAMES } from '#/core/eventNames'
import { RegistrationModel } from '#/core/records/RegistrationModel'
import { type Password, UserModel } from '#/core/records/UserModel'
import type { ScreenProps } from '#/core/routes'
import { loadUserCourses } from '#/core/state/actions'
import { type AlertButton, alert } from '#/platform/alerts'
import { onHardwareBack } from '#/platform/device'
import { openLink } from '#/platform/links'
import { offerToStorePassword } from '#/platform/passwordOffer'
import { apple } from '#/platform/signIn'
import { setCurrentLocale, t } from '#/texts/texts'
import { Header } from '#/ui/layout/Header'
import { PromiseComponent } from '#/ui/PromiseComponent'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { Loading } from '#/ui/progress/Loading'
import { NoSwipe } from '#/ui/useNoSwipe'
import { AuthService } from './AuthService'
import { ContentLoaderComponent } from './ContentLoaderComponent'
import { describeFailure, hasCodeOrMessage } from './describeFailure'
import { beginSignIn, enterAccount } from './enterAccount'
import { isLoginRefused } from './findAccount'
import { LoginForm } from './LoginForm'
import { signInAsTyped } from './signInAsTyped'
import { goToCourseChoice } from './startWithUser'
import { WrongEditionOverlay } from './WrongEditionOverlay'

const CLEARING_PATIENCE_MS = 3000
const STEP = { LOGIN: 0, CONTENT_LOADING: 3 } as const

interface State {
  step: (typeof STEP)[keyof typeof STEP]
  mail: string
  password: string
  /** A sign-in runs. */
  loading: boolean
  showSwitchAppOverlay: boolean
}

/** A signed-in account, and the password or credential that opened it. */
interface SignedIn {
  account: AccountRecord
  password: Password
}

type Attempt = ReturnType<typeof beginSignIn>

const { FIREBASE, GOOGLE } = ErrorConstants
const { MAIL, GOOGLE: GOOGLE_PROVIDER } = AppConfig.PROVIDER
const isUnknownUser = (failure: unknown) =>
  hasCodeOrMessage(
    failure,
    FIREBASE.USER_NOT_FOUND.Code,
    FIREBASE.USER_NOT_FOUND.Message,
    GOOGLE.GOOGLE_NO_EMAIL.Message,
    GOOGLE.GOOGLE_ERROR_NO_EMAIL.Message,
  )

/**
 * Signs an account in, brings all that the cloud has of its owner onto this device, and opens the main app. Opened with
 * the parameters `loginMail` and `loginPassword`, it does so by itself.
 */
export class Login extends PromiseComponent<ScreenProps<'Login'>, State> {
  state: State = { step: STEP.LOGIN, mail: '', password: '', loading: false, showSwitchAppOverlay: false }
  private isShown = false
  private attempt?: Attempt
  private releaseBackKey = () => {}

  private get auth() {
    return new AuthService(this.store.logger)
  }

  componentDidMount() {
    this.isShown = true
    this.releaseBackKey = onHardwareBack(() => this.props.navigation.isFocused() && this.back())
    void this.takeParameters()
  }

  componentWillUnmount() {
    this.isShown = false
    this.releaseBackKey()
  }

  private async takeParameters() {
    const { loginMail = '', loginPassword = '' } = this.getNavigationParams()
    await this.promisedSetState({ mail: loginMail, password: loginPassword })
    if (loginMail && loginPassword) await this.loginWithMail()
  }

  back = () => {
    if (this.state.loading) {
      // Ignore the result of the running sign-in.
      this.attempt = beginSignIn(this.store)
      this.setState({ loading: false })
    } else if (this.state.step === STEP.CONTENT_LOADING) this.setState({ step: STEP.LOGIN })
    else goBackFrom(this.props)
    return true
  }

  loginWithMail = async () => {
    const { mail, password } = this.state
    if (!isUsualMailAddress(mail)) return this.alertError(FIREBASE.INVALID_EMAIL)
    if (!password) return this.alertError(FIREBASE.WRONG_PASSWORD)
    offerToStorePassword()
    await this.login(MAIL, () => signInAsTyped(this.auth, mail, password), this.alertError)
  }

  loginWithGoogle = async () => {
    const signIn = async () => {
      const { user, credential } = await this.auth.signInWithGoogle()
      return { account: user, password: credential }
    }
    await this.login(GOOGLE_PROVIDER, signIn, (error) => {
      if (isUnknownUser(error)) return this.alertError(error)
      if (hasCodeOrMessage(error, FIREBASE.E_MAIL_IN_USE.Code)) return this.offerPassword(error as { mail?: string })
      this.store.logger.logError(error, 'login_with_google_error')
      this.setState({ loading: false })
    })
  }

  /** The Google address belongs to an account with a password. */
  private offerPassword = async ({ mail = '' }: { mail?: string }) => {
    await this.promisedSetState({ loading: false })
    alert(t('ALERT__ERROR_E_MAIL_IN_USE_GO_LOGIN_TITLE'), t('ALERT__ERROR_E_MAIL_IN_USE_GO_LOGIN_MESSAGE'), [
      { text: t('GLOBAL__NO'), style: 'cancel' },
      { text: t('BUTTON__LOGIN'), onPress: () => this.setState({ mail, password: '' }) },
    ])
  }

  loginWithApple = async () => {
    Keyboard.dismiss()
    if (!this.store.isConnected) return this.alertError(FIREBASE.NO_CONNECTION)
    // Closing Apple's dialog needs no message.
    const chosen = await apple.signIn().catch(() => null)
    if (!chosen) return
    const signIn = async () => {
      const { user, password } = await this.auth.signInWithApple(AuthService.getAppleKey(chosen.user))
      return { account: user, password }
    }
    await this.login(MAIL, signIn, (error) => {
      this.store.logger.logWarning(error, ERROR_IDS.ONBOARDINGREGISTRATION_REGISTER_WITH_APPLE_01)
      this.alertError(error)
    })
  }

  private async login(provider: string, signIn: () => Promise<SignedIn>, onFailure: (error: unknown) => unknown) {
    if (this.state.loading) return
    Keyboard.dismiss()
    if (!this.store.isConnected) return this.alertError(FIREBASE.NO_CONNECTION)
    const attempt = beginSignIn(this.store)
    this.attempt = attempt
    await this.promisedSetState({ loading: true })
    let signedIn: SignedIn
    try {
      signedIn = await signIn()
    } catch (error) {
      if (this.isCurrent(attempt)) onFailure(error)
      return
    }
    await this.goOnWithUser(signedIn, provider, attempt)
  }

  /** A sign-in that was cancelled runs on, but shows and opens nothing any more. */
  private isCurrent = (attempt: Attempt) => this.isShown && this.attempt === attempt

  private async goOnWithUser({ account, password }: SignedIn, provider: string, attempt: Attempt) {
    const user = new UserModel()
    user.setFirebaseId(account.uid)
    user.setMail(account.email ?? '')
    user.setPassword(password)
    void this.store.services.loadMainApp()
    try {
      const outcome = await enterAccount(this.store, user, attempt)
      if (!this.isCurrent(attempt)) return
      await this.promisedSetState({
        loading: false,
        showSwitchAppOverlay: outcome === 'other edition',
        step: outcome === 'entered' ? STEP.CONTENT_LOADING : STEP.LOGIN,
      })
    } catch (error) {
      const failure = await this.syncError(user, provider, error, attempt)
      if (failure && this.isCurrent(attempt)) await this.alertError(failure)
    }
  }

  /** The account exists, but its data couldn't be loaded. Returns the failure to show, if any. */
  private async syncError(user: UserModel, provider: string, error: unknown, attempt: Attempt) {
    const { logger } = this.store
    try {
      if (!hasCodeOrMessage(error, FIREBASE.NO_USERDATA_STORED.Message)) throw error
      // An account that a company has prepared has no data before its owner's onboarding.
      const uid = user.getFirebaseId()
      const cloud = new FirebaseDatabaseService(user, logger)
      const [prepared, isDeleted] = await Promise.all([cloud.getRegistrationsObject(uid), cloud.isDeleted(uid)])
      if (!this.isCurrent(attempt)) return null
      if (prepared?.companyId && AppConfig.FORK === AppConfig.FORKS.QUORVO) {
        await this.promisedSetState({ loading: false, showSwitchAppOverlay: true })
        return null
      }
      if (prepared?.companyId && prepared.languageCode) {
        const { companyId, languageCode, validated } = prepared
        await setCurrentLocale(languageCode)
        await this.promisedSetState({ loading: false })
        const stored = user.getPassword()
        const password = typeof stored === 'string' ? stored : ''
        const registration = RegistrationModel.createFromParams(uid, user.getMail(), password, companyId, validated)
        this.props.navigation.navigate('Onboarding', { registration })
        return null
      }
      // The cloud has lost the record: the learner's other devices bring it back.
      if (!isDeleted) throw error
    } catch (failure) {
      logger.logWarning(failure, ERROR_IDS.LOGIN_GO_ON_WITH_USER_01)
      return failure
    }
    const clear = async () => {
      try {
        // Deleting the photo needs the login.
        await new FirebaseStorageService().deleteFile(photoPath(user.getFirebaseId()))
        await this.auth.deleteCurrentUser(provider, user.getMail(), user.getPassword(), user.getFirebaseId())
      } catch (failure) {
        logger.logWarning(failure, 'FAILED_TO_DELETE_TEMP_FACEBOOK_USER')
      }
    }
    await bestEffort(logger, clear, CLEARING_PATIENCE_MS)
    return FIREBASE.USER_NOT_FOUND
  }

  private alertError = async (failure: unknown) => {
    // No alert once the screen is closed.
    if (!this.isShown) return
    await this.promisedSetState({ loading: false })
    // Clear the hidden field: typing appends to it.
    if (isLoginRefused(failure)) this.setState({ password: '' })
    const { title, message } = describeFailure(failure)
    const startAnew = () => this.props.navigation.navigate('Onboarding', { createNewUser: true })
    const buttons: AlertButton[] = isUnknownUser(failure)
      ? [
          { text: t('GLOBAL__NO'), style: 'cancel' },
          { text: t('BUTTON_ONBOARDING__NEW_PLAYER'), onPress: startAnew },
        ]
      : [{ text: t('ALERT__OK') }]
    alert(title, message, buttons)
  }

  /** A reset replaces the password. */
  private resetPassword = () => {
    this.setState({ password: '' })
    this.props.navigation.navigate('PasswordReset')
  }

  private switchApp = () => {
    this.setState({ showSwitchAppOverlay: false })
    void openLink(AppConfig.OTHER_EDITION_LINK)
  }

  private goToTicker = () => {
    const { logger, stateContainer, user } = this.store
    logger.logEvent(EVENT_NAMES.ONBOARDING_LOAD_DATA_COMPLETED, {})
    stateContainer.dispatch(loadUserCourses(user))
    this.props.navigation.navigate('MainAppStack')
  }

  render() {
    const { step, mail, password, loading, showSwitchAppOverlay } = this.state
    const { store } = this
    if (step === STEP.CONTENT_LOADING)
      return (
        <ContentLoaderComponent
          store={store}
          goOn={this.goToTicker}
          pickAnother={() => goToCourseChoice(store, this.props.navigation)}
        />
      )
    if (loading)
      return (
        <View style={{ flex: 1 }}>
          <NoSwipe />
          <Header title={t('BUTTON__LOGIN')} onBack={this.back} />
          <Loading loadingText={t('MESSAGE_ONBOARDING__SYNCHRONIZE_USER_DATA')} />
        </View>
      )
    return (
      <View style={{ flex: 1 }}>
        <LoginForm
          mail={mail}
          password={password}
          onBack={this.back}
          changeMailText={(text) => this.setState({ mail: text })}
          changePasswordText={(text) => this.setState({ password: text })}
          resetPassword={this.resetPassword}
          loginWithMail={this.loginWithMail}
          loginWithGoogle={this.loginWithGoogle}
          loginWithApple={this.loginWithApple}
        />
        {showSwitchAppOverlay && (
          <WrongEditionOverlay
            colorPrimary={store.colorPrimary}
            switchApp={this.switchApp}
            close={() => this.setState({ showSwitchAppOverlay: false })}
          />
        )}
      </View>
    )
  }
}

import { Keyboard, View } from 'react-native'
import type { AccountRecord } from '#/backend/areas/accounts'
import { withConnectionCheck } from '#/backend/connectionCheck'
import { whileConnected } from '#/backend/database'
import { isUsualMailAddress } from '#/basics/isMailAddress'
import { AppConfig } from '#/core/AppConfig'
import { beginBusy } from '#/core/busy'
import { ErrorConstants } from '#/core/ErrorConstants'
import { ERROR_IDS } from '#/core/errorIds'
import { EVENT_NAMES } from '#/core/eventNames'
import { navigate } from '#/core/navigationRef'
import type { Password, UserModel } from '#/core/records/UserModel'
import type { ScreenProps } from '#/core/routes'
import { onHardwareBack } from '#/platform/device'
import { offerToStorePassword } from '#/platform/passwordOffer'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { languagePage } from '#/texts/languagePage'
import { t } from '#/texts/texts'
import { Header } from '#/ui/layout/Header'
import { PlaceholderVertical } from '#/ui/layout/PlaceholderVertical'
import { PromiseComponent } from '#/ui/PromiseComponent'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { Loading } from '#/ui/progress/Loading'
import { noteNewView } from '#/ui/secondTap'
import { TermsAndConditionsBoldComponent } from '#/ui/texts/TermsAndConditionsBoldComponent'
import { NoSwipe } from '#/ui/useNoSwipe'
import { AuthService } from './AuthService'
import { answerNewsletter } from './answerNewsletter'
import { describeFailure, hasCodeOrMessage } from './describeFailure'
import { logOut } from './logOut'
import {
  EmailStage,
  MIN_PASSWORD_LENGTH,
  NewsletterStage,
  PasswordStage,
  StartStage,
  WelcomeStage,
} from './registrationStages'
import { getAccountOf, type Provider, takeAccount } from './takeAccount'

const STAGE = { START: 0, EMAIL: 1, PASSWORD: 2, AD_PER_MAIL: 3, WELCOME: 4 } as const
type Stage = (typeof STAGE)[keyof typeof STAGE]

interface State {
  stage: Stage
  mail: string
  password: string
  provider: Provider
  /** A registration runs. */
  busy: boolean
  /** The same for the way with a mail address, which shows nothing else meanwhile. */
  loading: boolean
}

interface Registered {
  account: AccountRecord & { campaignMail?: string | null }
  password: Password
}

const { PROVIDER } = AppConfig
const { E_MAIL_IN_USE, CREDENTIAL_IN_USE, INVALID_EMAIL, NO_CONNECTION, WEAK_PASSWORD } = ErrorConstants.FIREBASE
const {
  ONBOARDINGREGISTRATION_REGISTER_WITH_APPLE_01: APPLE_FAILED,
  ONBOARDINGREGISTRATION_REGISTER_WITH_GOOGLE_01: GOOGLE_FAILED,
  ONBOARDINGREGISTRATION_REGISTER_WITH_MAIL_01: MAIL_FAILED,
} = ERROR_IDS

/** Registers the user, who can then sign in to the account on any device. */
export class Registration extends PromiseComponent<ScreenProps<'Registration'>, State> {
  state: State = {
    stage: STAGE.START,
    mail: '',
    password: '',
    provider: PROVIDER.MAIL,
    busy: false,
    loading: false,
  }
  private campaignMail = ''
  private releaseBackKey = () => {}
  private endTask = () => {}

  async componentDidMount() {
    const { logger } = this.store
    this.releaseBackKey = onHardwareBack(() => this.props.navigation.isFocused() && this.back())
    this.endTask = beginBusy(() => {
      const { stage, busy } = this.state
      return busy || (stage > STAGE.START && stage < STAGE.WELCOME)
    })
    const users = await new LocalDatabaseService(logger).getUsers()
    if (!users.some((user) => user.getFirebaseId())) logger.logEvent(EVENT_NAMES.FIRST_REGISTRATION_OPENED)
  }

  componentDidUpdate(_: unknown, { stage }: State) {
    if (stage !== this.state.stage) noteNewView()
  }

  componentWillUnmount() {
    this.releaseBackKey()
    this.endTask()
  }

  /** Clears the password when its stage opens: in the hidden field, a new one would be appended. */
  private open(stage: Stage) {
    this.setState(({ password }) => ({ stage, password: stage === STAGE.PASSWORD ? '' : password }))
  }

  private leave = () => goBackFrom(this.props)

  back = () => {
    const { stage, loading } = this.state
    // Going back wouldn't stop the registration.
    if (loading) return true
    if (stage === STAGE.START || stage === STAGE.WELCOME) this.leave()
    else this.open((stage - 1) as Stage)
    return true
  }

  private googleButtonPressed = () =>
    this.registerWith(PROVIDER.GOOGLE, GOOGLE_FAILED, async (auth, user) => {
      const { user: account, credential } = await auth.registerWithGoogle(await getAccountOf(user, auth), user)
      return { account, password: credential }
    })

  private appleButtonPressed = () =>
    this.registerWith(PROVIDER.APPLE, APPLE_FAILED, async (auth, user) => {
      const { user: account, password } = await auth.registerWithApple(await getAccountOf(user, auth), user)
      return { account, password }
    })

  private passwordButtonPressed = async () => {
    const { mail, password } = this.state
    offerToStorePassword()
    Keyboard.dismiss()
    await this.promisedSetState({ loading: true })
    await this.registerWith(PROVIDER.MAIL, MAIL_FAILED, async (auth, user) => {
      if (!isUsualMailAddress(mail)) throw INVALID_EMAIL
      if (password.length < MIN_PASSWORD_LENGTH) throw WEAK_PASSWORD
      const { uid, email, isNew } = await auth.registerWithMail(mail, password, await getAccountOf(user, auth), user)
      return { account: { uid, email, isNew, campaignMail: mail }, password }
    })
    await this.promisedSetState({ loading: false })
  }

  /** Registers, then opens the next stage, or on a failure the first one, with a popup that says why. */
  private async registerWith(
    provider: Provider,
    errorId: string,
    register: (auth: AuthService, user: UserModel) => Promise<Registered>,
  ) {
    const { store } = this
    const { user, logger } = store
    await this.promisedSetState({ provider, busy: true })
    let stage: Stage = STAGE.START
    try {
      if (!store.isConnected) throw NO_CONNECTION
      const { account, password } = await whileConnected(withConnectionCheck(register(new AuthService(logger), user)))
      await takeAccount(store, user, provider, account, password)
      this.campaignMail = account.campaignMail ?? ''
      const offersNews = provider === PROVIDER.GOOGLE || (provider === PROVIDER.MAIL && AppConfig.ENABLE_SENDINBLUE)
      stage = offersNews ? STAGE.AD_PER_MAIL : STAGE.WELCOME
    } catch (error) {
      // Don't log bad input, or being offline.
      if (error instanceof Error) logger.logWarning(error, errorId)
      this.explain(error)
    }
    await this.promisedSetState({ stage, busy: false })
  }

  private explain(failure: unknown) {
    if (hasCodeOrMessage(failure, E_MAIL_IN_USE.Code, CREDENTIAL_IN_USE.Code))
      return this.goToLogin(failure as { mail?: string })
    const { title, message } = describeFailure(failure)
    this.showPopup({ header: title, infoText: message, primaryButtonText: t('ALERT__OK') })
  }

  private showPopup(content: object) {
    if (this.props.navigation.isFocused())
      this.props.navigation.navigate('NavigateablePopupCenter', { ...content, cancelable: true, resize: 'contain' })
  }

  /** Offers the login, as the account exists already. `inUse` has the address from Google. */
  private goToLogin(inUse: { mail?: string }) {
    const { provider, mail, password } = this.state
    const credentials =
      provider === PROVIDER.MAIL ? { loginMail: mail, loginPassword: password } : { loginMail: inUse.mail ?? '' }
    this.showPopup({
      header: t('ALERT__ERROR_E_MAIL_IN_USE_GO_LOGIN_TITLE'),
      infoText: t('ALERT__ERROR_E_MAIL_IN_USE_GO_LOGIN_MESSAGE'),
      primaryButtonText: t('BUTTON__LOGIN'),
      secondaryButtonText: t('GLOBAL__NO'),
      primaryButtonBeforeClose: async () => {
        await logOut(this.store, { navigate })
        navigate('Login', credentials)
      },
    })
  }

  private optInInfoButtonPressed = (accepted: boolean) => {
    void answerNewsletter(this.store, accepted, this.state.provider, this.campaignMail)
    this.setState({ stage: STAGE.WELCOME })
  }

  private renderTermsAndConditions() {
    const open = (pages: typeof AppConfig.AGBLinks) => () =>
      this.props.navigation.navigate('Webview', { href: languagePage(pages) })
    return (
      <>
        <PlaceholderVertical height={8} />
        <TermsAndConditionsBoldComponent
          text={t('DESCRIPTION_REGISTRATION__TERMS_AND_CONDITION_NEW')}
          onPressLink1={open(AppConfig.AGBLinks)}
          onPressLink2={open(AppConfig.PrivacyLinks)}
        />
      </>
    )
  }

  private renderStage() {
    const { stage, mail, password, busy } = this.state
    const common = { colorPrimary: this.store.colorPrimary, terms: this.renderTermsAndConditions() }
    if (stage === STAGE.START)
      return (
        <StartStage
          {...common}
          busy={busy}
          google={this.googleButtonPressed}
          apple={this.appleButtonPressed}
          mail={() => this.open(STAGE.EMAIL)}
        />
      )
    if (stage === STAGE.EMAIL)
      return (
        <EmailStage
          {...common}
          value={mail}
          change={(text) => this.setState({ mail: text })}
          goOn={() => this.open(STAGE.PASSWORD)}
        />
      )
    if (stage === STAGE.PASSWORD)
      return (
        <PasswordStage
          {...common}
          mail={mail}
          value={password}
          change={(text) => this.setState({ password: text })}
          goOn={this.passwordButtonPressed}
        />
      )
    if (stage === STAGE.AD_PER_MAIL) return <NewsletterStage {...common} answer={this.optInInfoButtonPressed} />
    return <WelcomeStage {...common} leave={this.leave} />
  }

  render() {
    const { stage, loading } = this.state
    const { colorPrimary, sponsor } = this.store
    if (loading)
      return (
        <>
          <NoSwipe />
          <Loading loadingText={t('LOADING_REGISTRATION__REGISTER')} />
        </>
      )
    return (
      <View style={{ flex: 1 }}>
        {stage <= STAGE.PASSWORD && (
          <Header onBack={this.back} colorPrimary={colorPrimary} progress={(stage + 1) / 4} sponsorRight={sponsor} />
        )}
        {/* Where a stage begins: it counts the header itself when it makes room for the keyboard. */}
        <View style={{ flex: 1 }}>{this.renderStage()}</View>
      </View>
    )
  }
}

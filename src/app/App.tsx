import { Component } from 'react'
import { StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import { firstLook } from '#/onboarding/firstLook'
import { FirstLogin } from '#/onboarding/professions/FirstLogin'
import type { LoginSteps } from '#/onboarding/professions/LoginForm'
import { alert } from '#/platform/alerts'
import { reportError } from '#/platform/crashReports'
import { getLocaleTag } from '#/platform/device'
import { setCurrentLocale, t } from '#/texts/texts'
import { AppFrame, StatusBarLook } from '#/ui/layout/AppFrame'
import { StyleConstants } from '#/ui/StyleConstants'
import { later, restart } from './navigation/later'
import { replaceView } from './replaceView'
import { StartCarousel } from './StartCarousel'
import { WelcomeScreen } from './WelcomeScreen'

interface State {
  hasFailed: boolean
  showsFirstLook: boolean
  greets: boolean
  /** The code of the whole app, which takes a moment, may run. */
  isBegun: boolean
  /** From the login page, which takes over from its first look. */
  loginSteps?: LoginSteps
}

const AppNavigation = later(() => import('./AppNavigation').then((module) => module.AppNavigation))

const isForProfessions = AppConfig.FORK === AppConfig.FORKS.FELDOR
const loadLoginPage = () => import('#/onboarding/professions/OnboardingBusiness')

/** Hides the carousel during the greeting, while a browser fetches its pictures and fonts. */
const comingNext = { opacity: 0, visibility: 'hidden', pointerEvents: 'none' } as object

/** The root of every screen, and the last to catch what fails while one is drawn. */
export class App extends Component<object, State> {
  state: State = { hasFailed: false, showsFirstLook: false, greets: false, isBegun: false }
  /** A route chosen before the navigation is there. */
  private wantedRoute?: 'Onboarding' | 'Login'
  // Both are asked for before anything is drawn, so that the answers come meanwhile.
  private readonly texts = setCurrentLocale(getLocaleTag())
  private readonly answers = Promise.all([firstLook.isWanted(), firstLook.greets()]).catch(() => [false])

  static getDerivedStateFromError() {
    return { hasFailed: true }
  }

  async componentDidMount() {
    const [showsFirstLook, greets = false] = await this.answers
    if (!showsFirstLook) return this.begin()
    await this.texts
    firstLook.onEnd(this.endFirstLook)
    if (greets) void firstLook.greet().then(() => this.setState({ greets: false }))
    // Once it has been painted.
    this.setState({ showsFirstLook, greets }, () => requestAnimationFrame(() => setTimeout(this.begin)))
  }

  private begin = () => {
    this.setState({ isBegun: true })
    if (isForProfessions) loadLoginPage().catch(() => {})
    // Without a connection, `AppNavigation` offers a retry beneath the first look.
    AppNavigation.preload().catch(() => this.setState({ showsFirstLook: false }))
  }

  private endFirstLook = async (loginSteps?: LoginSteps) => {
    if (loginSteps) return this.setState({ loginSteps })
    const { navigate } = await import('#/core/navigationRef')
    await replaceView((restoreFocus) =>
      this.setState({ showsFirstLook: false }, () => (this.wantedRoute ? navigate(this.wantedRoute) : restoreFocus())),
    )
  }

  private endFirstLogin = () =>
    void replaceView((restoreFocus) => this.setState({ showsFirstLook: false }, restoreFocus))

  componentDidCatch(error: unknown) {
    setTimeout(() => reportError(error))
    const message = t('GLOBAL__FATAL_ERROR_MESSAGE_VARIABLE', { publisherMailInfo: AppConfig.PUBLISHER_MAIL_INFO })
    alert(t('GLOBAL__FATAL_ERROR'), message, [{ text: t('GLOBAL__FATAL_ERROR_RESTART'), onPress: restart }])
  }

  private want = (route: 'Onboarding' | 'Login') => () => {
    this.wantedRoute = route
    firstLook.remember(false).catch(() => {})
  }

  render() {
    const { hasFailed, showsFirstLook, greets, isBegun, loginSteps } = this.state
    if (hasFailed) return null
    return (
      <AppFrame>
        <StatusBarLook color={StyleConstants.COLORS.LIGHT_GREY_1} />
        {isBegun && (
          <View aria-hidden={showsFirstLook} style={{ flex: 1 }}>
            <AppNavigation />
          </View>
        )}
        {showsFirstLook && (
          <View style={StyleSheet.absoluteFill}>
            {isForProfessions ? (
              <FirstLogin steps={loginSteps} end={this.endFirstLogin} />
            ) : (
              <>
                {greets && <WelcomeScreen />}
                {(!greets || isBegun) && (
                  <View style={[StyleSheet.absoluteFill, greets && comingNext]}>
                    <StartCarousel
                      colorPrimary={AppConfig.PRIMARY_COLOR}
                      navigateToOnboarding={this.want('Onboarding')}
                      navigateToLogin={this.want('Login')}
                    />
                  </View>
                )}
              </>
            )}
          </View>
        )}
      </AppFrame>
    )
  }
}

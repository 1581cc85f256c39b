import './gestures'
import { NavigationContainer } from '@react-navigation/native'
import { Component } from 'react'
import { LogBox } from 'react-native'
import { Provider } from 'react-redux'
import { AppConfig } from '#/core/AppConfig'
import { navigate, navigationRef } from '#/core/navigationRef'
import { stateContainer } from '#/core/state/stateContainer'
import { alert } from '#/platform/alerts'
import { startCrashReports } from '#/platform/crashReports'
import { onHardwareBack, restartApp } from '#/platform/device'
import { t } from '#/texts/texts'
import { AppFrame, StatusBarLook } from '#/ui/AppFrame'
import { StyleConstants } from '#/ui/StyleConstants'
import { endFirstScreen, firstScreen } from './firstScreen'
import { loadMainApp } from './navigation/loadMainApp'
import { RootNavigator } from './navigation/RootNavigator'
import { reachRoute } from './navigation/reachRoute'
import { preload } from './navigation/routeScreens'
import { store } from './store'

/** Phones do this by themselves, a browser doesn't. */
function goBack() {
  if (!navigationRef.isReady() || !navigationRef.canGoBack()) return false
  navigationRef.goBack()
  return true
}

/** Nothing waits longer for a first screen that doesn't tell when it stands. */
const FIRST_SCREEN_PATIENCE_MS = 2000

if (__DEV__) {
  // For looking at a screen that is far from the start: `npm run look -- /RouteName`.
  Object.assign(globalThis, { goTo: navigate })
  // Screens get the store as a parameter, and nobody stores where the learner is.
  LogBox.ignoreLogs(['Non-serializable values were found in the navigation state'])
}

/** The root of every screen, and the last to catch what fails while one is drawn. */
export class App extends Component<object, { hasFailed: boolean }> {
  state = { hasFailed: false }

  static getDerivedStateFromError() {
    return { hasFailed: true }
  }

  componentDidMount() {
    startCrashReports().catch((error) => store.logger.logWarning(error))
    store.setNotificationBadgeRenderer()
    onHardwareBack(goBack)
    setTimeout(endFirstScreen, FIRST_SCREEN_PATIENCE_MS)
    firstScreen
      .then(() => Promise.all([preload('Login'), preload('Onboarding'), loadMainApp()]))
      // Without a connection they are asked for again when they are needed.
      .catch(() => {})
  }

  componentDidCatch(error: unknown) {
    store.logger.logBugsnag(error)
    const message = t('GLOBAL__FATAL_ERROR_MESSAGE_VARIABLE', { publisherMailInfo: AppConfig.PUBLISHER_MAIL_INFO })
    alert(t('GLOBAL__FATAL_ERROR'), message, [{ text: t('GLOBAL__FATAL_ERROR_RESTART'), onPress: restartApp }])
  }

  render() {
    if (this.state.hasFailed) return null
    return (
      <Provider store={stateContainer}>
        <NavigationContainer
          ref={navigationRef}
          navigationInChildEnabled
          onUnhandledAction={reachRoute}
          documentTitle={{ enabled: false }}
        >
          <AppFrame>
            <StatusBarLook color={StyleConstants.COLORS.LIGHT_GREY_1} />
            <RootNavigator />
          </AppFrame>
        </NavigationContainer>
      </Provider>
    )
  }
}

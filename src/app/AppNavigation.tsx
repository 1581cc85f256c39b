import './animatedViews'
import './gestures'
import './keyboardFocus'
import { NavigationContainer } from '@react-navigation/native'
import { Component, type ReactNode, useEffect } from 'react'
import { LogBox } from 'react-native'
import { Provider } from 'react-redux'
import { endFirstScreen, firstScreenShown } from '#/basics/firstScreen'
import { navigate, navigationRef } from '#/core/navigationRef'
import { stateContainer } from '#/core/state/stateContainer'
import { StoreContext, useStore } from '#/core/useStore'
import { showNextSoon } from '#/core/waitingPopups'
import { setAlertColor } from '#/platform/alerts'
import { startCrashReports } from '#/platform/crashReports'
import { onHardwareBack } from '#/platform/device'
import { keepWholeApp } from '#/platform/wholeApp'
import { setCurrentLocale } from '#/texts/texts'
import { noteNewView } from '#/ui/secondTap'
import { PrimaryColor } from '#/ui/usePrimaryColor'
import { restartAfterLoss } from './lostStorage'
import { goBack } from './navigation/backKey'
import { later } from './navigation/later'
import { loadMainApp } from './navigation/loadMainApp'
import { RootNavigator } from './navigation/RootNavigator'
import { reachRoute } from './navigation/reachRoute'
import { preload } from './navigation/routeScreens'
import { SecondTaps } from './SecondTaps'
import { store } from './store'

/** The longest wait for a first screen, in case it doesn't tell when it is shown. */
const FIRST_SCREEN_PATIENCE_MS = 2000

if (__DEV__) {
  // For looking at a screen that is far from the start, and in every language: `npm run look`, `npm run cutTexts`.
  Object.assign(globalThis, { goTo: navigate, speak: setCurrentLocale })
  // Popups take functions, and the navigation state is never stored.
  LogBox.ignoreLogs(['Non-serializable values were found in the navigation state'])
}

function onRouteChange() {
  noteNewView()
  showNextSoon()
}

function SponsorColor({ children }: { children: ReactNode }) {
  const color = useStore((current) => current.colorPrimary)
  useEffect(() => setAlertColor(color), [color])
  return <PrimaryColor value={color}>{children}</PrimaryColor>
}

const WrongEditionPopup = later(() =>
  import('#/accounts/WrongEditionOverlay').then((module) => module.WrongEditionPopup),
)
const OtherEditionsLink = () => (useStore((current) => current.hasOtherEditionsLink) ? <WrongEditionPopup /> : null)

/** Rendered after the container, which handles Android's back key, too: the latest handler is called first. */
function BackKey() {
  useEffect(() => onHardwareBack(goBack), [])
  return null
}

/** Every screen of the app, over the one store. */
export class AppNavigation extends Component {
  componentDidMount() {
    startCrashReports().catch((error) => store.logger.logWarning(error))
    store.setNotificationBadgeRenderer()
    restartAfterLoss(store)
    setTimeout(endFirstScreen, FIRST_SCREEN_PATIENCE_MS)
    firstScreenShown
      .then(() => Promise.all([preload('Login'), preload('Onboarding'), loadMainApp()]))
      .then(keepWholeApp)
      // Offline, they are loaded again when they are needed.
      .catch(() => {})
  }

  /** A phone may drop the window and keep the code: the next one goes on with the last user, as a start does. */
  componentWillUnmount() {
    store.isFirstLoad = true
  }

  render() {
    return (
      <StoreContext value={store}>
        <SponsorColor>
          <Provider store={stateContainer}>
            <SecondTaps>
              <NavigationContainer
                ref={navigationRef}
                navigationInChildEnabled
                onUnhandledAction={reachRoute}
                onStateChange={onRouteChange}
                documentTitle={{ enabled: false }}
              >
                <RootNavigator />
              </NavigationContainer>
              <BackKey />
              <OtherEditionsLink />
            </SecondTaps>
          </Provider>
        </SponsorColor>
      </StoreContext>
    )
  }
}

import { createNavigationContainerRef, type NavigationProp } from '@react-navigation/native'
import { AppConfig } from './AppConfig'
import type { RouteParameters } from './routes'

/** The app's one navigation container, for code that isn't a screen. */
export const navigationRef = createNavigationContainerRef<RouteParameters>()

/**
 * The edition's first screen. To go back to "StartStack", pass it as `screen`: the stack may still hold the login that
 * led into the app.
 */
export const START_SCREEN: 'AppStart' | 'Onboarding' =
  AppConfig.FORK === AppConfig.FORKS.QUORVO ? 'AppStart' : 'Onboarding'

/** What is needed of a screen's navigation object to open other screens. */
export type Navigation = Pick<NavigationProp<RouteParameters>, 'navigate'>

export const getActiveRouteName = (): string | undefined =>
  navigationRef.isReady() ? navigationRef.getCurrentRoute()?.name : undefined

const isActive = (routes: readonly string[]) => routes.includes(getActiveRouteName() ?? '')

/** Whether the first tab's first screen is open, with nothing over it. */
export const isAtHome = (): boolean => getActiveRouteName() === 'CourseListDrawer'

/** Whether a start or login screen is open. */
export const isAtStart = (): boolean => {
  const state = navigationRef.isReady() ? navigationRef.getRootState() : undefined
  return state?.routes[state.index].name === 'StartStack'
}

const until = (isSo: () => boolean): Promise<void> =>
  new Promise((resolve) => {
    const look = () => {
      if (!isSo()) return
      end()
      resolve()
    }
    const end = navigationRef.addListener('state', look)
    look()
  })

/** Resolves when the learner is on the home screen. */
export const whenAtHome = (): Promise<void> => until(isAtHome)

/** Resolves when the learner returns to the home screen. */
export const whenBackHome = (): Promise<void> => until(() => !isAtHome()).then(whenAtHome)

/** Returns a check: whether the user is still on this screen, with the same parameters. */
export function notePlace(): () => boolean {
  const current = () => (navigationRef.isReady() ? navigationRef.getCurrentRoute() : undefined)
  const before = current()
  return () => {
    const now = current()
    return now?.key === before?.key && now?.params === before?.params
  }
}

/** Whether a popup may open over the current screen. */
export const checkForValidRoute = (): boolean => !isActive(AppConfig.DONT_SHOW_POPUP_ROUTES)

export const navigate: Navigation['navigate'] = (...target: Parameters<Navigation['navigate']>) => {
  if (navigationRef.isReady()) navigationRef.navigate(...target)
}

/** Opens a live match, with the overview of the match tab beneath it. */
export function navigateToMatchStack(
  navigation: Navigation | null | undefined,
  parameters: RouteParameters['MatchV2'],
): void {
  if (!navigation?.navigate) return
  // Not by the drawer's parameter `screen`: a drawer that is there already would follow it after the next jump.
  if (!isActive(AppConfig.MATCH_STACK_ROUTES)) navigation.navigate('DuzuDuverOverview')
  navigation.navigate('MatchV2', parameters)
}

import { type ComponentType, type ReactElement, Suspense } from 'react'
import { request } from '#/backend/connectionCheck'
import { TimeoutHelper } from '#/basics/TimeoutHelper'
import { type InnerOf, type NavigatorName, routesOf, type ShownName, type Target } from '#/core/routes'
import { later } from './later'
import { firstScreens, screens } from './screens'
import { TabBarRoom } from './TabBarRoom'

// biome-ignore lint/suspicious/noExplicitAny: a navigator gives every screen the same props, whatever it declares
export type Screen = ComponentType<any>

/** The navigators that the routes of another one show, if there are any. */
export type Inner<Name extends NavigatorName> = [InnerOf<Name>] extends [never] ? [] : [Record<InnerOf<Name>, Screen>]

const MOMENT_MS = 1000

/** Checks the connection only when the code takes a while: a phone or a browser that has it stored loads it offline. */
async function fetchCode(load: () => Promise<Screen>): Promise<Screen> {
  const code = load()
  const isHere = await Promise.race([code.then(() => true), TimeoutHelper.timeout(MOMENT_MS)])
  return isHere ? code : request(() => code)
}

/** One component per screen, however many routes show it. */
const components: Record<string, Screen & { preload?(): Promise<void> }> = {
  ...Object.fromEntries(
    Object.entries(screens as Record<string, () => Promise<Screen>>).map(([name, load]) => [
      name,
      later(() => fetchCode(load)),
    ]),
  ),
  ...firstScreens,
}

/** Loads a screen's code before it is opened. */
export const preload = (name: ShownName) => components[name].preload?.()

export const screenNamed = (name: ShownName): Screen => components[name]

/** Screens may load parts of themselves with `lazy`. */
export const screenLayout = ({ children }: { children: ReactElement }) => <Suspense>{children}</Suspense>

export const layoutAboveTabBar = ({ children }: { children: ReactElement }) => (
  <TabBarRoom>{screenLayout({ children })}</TabBarRoom>
)

/** Navigators behind the tab bar: each of their routes shows or hides it. */
const behindTabBar: NavigatorName[] = ['AppTabs', 'CourseOverviewStackFunc', 'DrawerDuzuDuver', 'Me']

function showsTabBar(navigator: NavigatorName, target: Target): boolean {
  if (!behindTabBar.includes(navigator)) return false
  if (typeof target === 'string') return true
  return 'navigator' in target ? !behindTabBar.includes(target.navigator) : !target.hidesTabBar
}

/** The routes of a navigator, each with the component that it shows. */
export function routeScreens<Name extends NavigatorName>(navigator: Name, ...[inner]: Inner<Name>) {
  const navigators = inner as Record<NavigatorName, Screen>
  return routesOf(navigator).map(([name, target]) => {
    const layout = showsTabBar(navigator, target) ? layoutAboveTabBar : undefined
    if (typeof target === 'string') return { name, layout, component: screenNamed(target) }
    if ('navigator' in target) return { name, layout, component: navigators[target.navigator] }
    const { screen, startsAfresh, hasOwnWayBack, comesAtOnce } = target
    // In a stack, a swipe goes back; in a drawer, it opens the side.
    const swipe = hasOwnWayBack && { gestureEnabled: false, swipeEnabled: false }
    const movement = comesAtOnce && { animation: 'none' as const }
    return { name, layout, component: screenNamed(screen), startsAfresh, options: { ...swipe, ...movement } }
  })
}

import { type ComponentType, type ReactElement, Suspense } from 'react'
import { type NavigatorName, routesOf } from '#/core/routes'
import { later } from './later'
import { PlainScreen } from './PlainScreen'
import { firstScreens, screens } from './screens'

// biome-ignore lint/suspicious/noExplicitAny: a navigator gives every screen the same props, whatever it declares
export type Screen = ComponentType<any>

/** The navigators that the routes of another one show. */
export type Inner = Partial<Record<NavigatorName, Screen>>

/** One component per screen, however many routes show it. */
const components: Record<string, Screen | undefined> = {
  ...Object.fromEntries(
    Object.entries(screens as Record<string, () => Promise<Screen>>).map(([name, load]) => [name, later(load)]),
  ),
  ...firstScreens,
}

/** Loads a screen's code before anybody opens it. */
export const preload = (name: string) => (components[name] as { preload?(): Promise<void> } | undefined)?.preload?.()

export const screenNamed = (name: string, missing: Screen = PlainScreen): Screen => components[name] ?? missing

/** The routes of a navigator, each with the component that it shows. */
export const routeScreens = (navigator: NavigatorName, inner: Inner = {}) =>
  routesOf(navigator).map(([name, target]) => {
    if (typeof target === 'string') return { name, component: screenNamed(target) }
    if ('navigator' in target) return { name, component: inner[target.navigator] ?? PlainScreen }
    const { screen, startsAfresh, hasOwnWayBack, comesAtOnce } = target
    const swipe = hasOwnWayBack && { gestureEnabled: false }
    const movement = comesAtOnce && { animation: 'none' as const }
    return { name, component: screenNamed(screen), startsAfresh, options: { ...swipe, ...movement } }
  })

/** For what a screen itself loads with `lazy`. */
export const screenLayout = ({ children }: { children: ReactElement }) => <Suspense>{children}</Suspense>

import { type ReactElement, Suspense } from 'react'
import { store } from '../store'
import { later } from './later'
import { PlainScreen } from './PlainScreen'
import { type NavigatorName, routesOf } from './routeTable'
import { firstScreens, type Screen, screens } from './screens'

/** The navigators that the routes of another one show. */
export type Inner = Partial<Record<NavigatorName, Screen>>

/** One component per screen, however many routes show it. */
const components: Record<string, Screen | undefined> = {
  ...Object.fromEntries(Object.entries(screens).map(([name, load]) => [name, later(load)])),
  ...firstScreens,
}

/** Loads a screen's code before anybody opens it. */
export const preload = (name: string) => (components[name] as { preload?(): Promise<void> } | undefined)?.preload?.()

export const screenNamed = (name: string, missing: Screen = PlainScreen): Screen => components[name] ?? missing

/** The routes of a navigator, each with the component that it shows and the store that every screen reads. */
export const routeScreens = (navigator: NavigatorName, inner: Inner = {}) =>
  routesOf(navigator).map(([name, target]) => ({
    name,
    component: typeof target === 'string' ? screenNamed(target) : (inner[target.navigator] ?? PlainScreen),
    initialParams: { store },
  }))

/** For what a screen itself loads with `lazy`. */
export const screenLayout = ({ children }: { children: ReactElement }) => <Suspense>{children}</Suspense>

import { lazy, type ReactElement, Suspense } from 'react'
import { View } from 'react-native'
import { store } from '../store'
import { PlainScreen } from './PlainScreen'
import { type NavigatorName, routesOf } from './routeTable'
import { type Screen, screens } from './screens'

/** The navigators that the routes of another one show. */
export type Inner = Partial<Record<NavigatorName, Screen>>

/** One component per screen, however many routes show it. Its code is loaded when it is first drawn. */
const components = new Map<string, Screen>(
  Object.entries(screens).map(([name, load]) => [name, lazy(async () => ({ default: await load() }))]),
)

export const screenNamed = (name: string, missing: Screen = PlainScreen): Screen => components.get(name) ?? missing

/** The routes of a navigator, each with the component that it shows and the store that every screen reads. */
export const routeScreens = (navigator: NavigatorName, inner: Inner = {}) =>
  routesOf(navigator).map(([name, target]) => ({
    name,
    component: typeof target === 'string' ? screenNamed(target) : (inner[target.navigator] ?? PlainScreen),
    initialParams: { store },
  }))

export const screenLayout = ({ children }: { children: ReactElement }) => (
  <Suspense fallback={<View style={{ flex: 1 }} />}>{children}</Suspense>
)

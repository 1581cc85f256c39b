import { CommonActions, type NavigationAction } from '@react-navigation/native'
import { navigationRef } from '#/core/navigationRef'
import { pathTo } from '#/core/routes'

interface NavigatePayload {
  name: string
  params?: object
}

const opening = ([name, ...rest]: string[], params?: object): object => ({
  screen: name,
  // Beneath the screen lies the one that its navigator begins with, so that there is a way back.
  initial: false,
  params: rest.length > 0 ? opening(rest, params) : params,
})

/**
 * A route is found by its name alone in navigators that have been on screen. For the others, such as a tab that was
 * never opened, the route table knows the way. Routes that it lacks stay unreachable, and so is the main app while no
 * user is signed in.
 */
export function reachRoute(action: NavigationAction): void {
  if (action.type !== 'NAVIGATE') return
  const { name, params } = action.payload as NavigatePayload
  const [root, ...rest] = pathTo(name) ?? []
  const isOpen = navigationRef.getRootState()?.routes.some((route) => route.name === root)
  if (root && isOpen && rest.length > 0) navigationRef.dispatch(CommonActions.navigate(root, opening(rest, params)))
  else console.warn(`There is no way to the route "${name}"`)
}

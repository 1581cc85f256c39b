import { getActiveRouteName, navigationRef } from '#/core/navigationRef'
import { type NavigatorName, routesOf, routeTable } from '#/core/routes'

const routesWithOwnWayBack = (Object.keys(routeTable) as NavigatorName[])
  .flatMap(routesOf)
  .filter(([, target]) => typeof target === 'object' && 'hasOwnWayBack' in target)
  .map(([name]): string => name)

/**
 * What the back key does where no screen has taken it. One with its own way back may still be loading: whoever went back
 * without it would be in a round that has ended.
 */
export function goBack(): boolean {
  if (!navigationRef.isReady() || !navigationRef.canGoBack()) return false
  if (!routesWithOwnWayBack.includes(getActiveRouteName() ?? '')) navigationRef.goBack()
  return true
}

import { getActiveRouteName, navigationRef } from '#/core/navigationRef'
import { hasOwnWayBack } from '#/core/routes'

/**
 * What the back key does where no screen has taken it. One with its own way back may still be loading: whoever went back
 * without it would be in a round that has ended.
 */
export function goBack(): boolean {
  if (!navigationRef.isReady() || !navigationRef.canGoBack()) return false
  if (!hasOwnWayBack(getActiveRouteName())) navigationRef.goBack()
  return true
}

import { getActiveRouteName, navigationRef } from '#/core/navigationRef'
import { hasOwnWayBack } from '#/core/routes'

/**
 * Handles the back key where no screen does. A screen with its own way back may still be loading: then it does nothing, as
 * going back could lead into a round that has ended.
 */
export function goBack(): boolean {
  if (!navigationRef.isReady() || !navigationRef.canGoBack()) return false
  if (!hasOwnWayBack(getActiveRouteName())) navigationRef.goBack()
  return true
}

import { NavigationContext, NavigationRouteContext } from '@react-navigation/native'
import { useContext, useEffect } from 'react'
import { Platform } from 'react-native'
import { hasOwnWayBack } from '#/core/routes'

/** How many views of a screen want no swipe. */
const wishes = new WeakMap<object, number>()

/**
 * Turns off the swipe from a phone's edge, which leaves the whole screen or opens the list of courses: for views from which
 * one goes back to another view of the same screen, or nowhere.
 */
export function useNoSwipe(isOn = true): void {
  const navigation = useContext(NavigationContext)
  const route = useContext(NavigationRouteContext)
  const isFree = Platform.OS !== 'web' && !!route && !hasOwnWayBack(route.name)
  useEffect(() => {
    if (!navigation || !isFree || !isOn) return
    const wish = (change: number) => {
      const count = (wishes.get(navigation) ?? 0) + change
      wishes.set(navigation, count)
      const isAllowed = count > 0 ? false : undefined
      navigation.setOptions({ gestureEnabled: isAllowed, swipeEnabled: isAllowed })
    }
    wish(1)
    return () => wish(-1)
  }, [navigation, isFree, isOn])
}

/** For screens that are classes. */
export function NoSwipe() {
  useNoSwipe()
  return null
}

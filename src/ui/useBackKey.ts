import { NavigationContext } from '@react-navigation/native'
import { useContext, useEffect, useRef } from 'react'
import { onHardwareBack } from '#/platform/device'

/**
 * While the screen is in front, the back key does this. Without anything to do, it does what it did before: of those that
 * have something, the latest counts.
 */
export function useBackKey(goBack: (() => void) | undefined): void {
  const navigation = useContext(NavigationContext)
  const latest = useRef(goBack)
  latest.current = goBack
  const isWanted = !!goBack
  useEffect(() => {
    if (!isWanted) return
    return onHardwareBack(() => {
      if (!latest.current || navigation?.isFocused() === false) return false
      latest.current()
      return true
    })
  }, [navigation, isWanted])
}

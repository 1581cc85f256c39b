import { NavigationContext } from '@react-navigation/native'
import { useContext, useEffect, useRef } from 'react'
import { onHardwareBack } from '#/platform/device'

/**
 * Calls `goBack` for the back key while the screen is focused. Of several handlers, the latest counts; undefined is
 * none.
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

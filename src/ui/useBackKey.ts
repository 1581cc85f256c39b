import { useNavigation } from '@react-navigation/native'
import { useEffect, useRef } from 'react'
import { onHardwareBack } from '#/platform/device'

/** While the screen is in front, the back key does this. Without anything to do, it does what it did before. */
export function useBackKey(goBack: (() => void) | undefined): void {
  const navigation = useNavigation()
  const latest = useRef(goBack)
  latest.current = goBack
  useEffect(
    () =>
      onHardwareBack(() => {
        if (!latest.current || !navigation.isFocused()) return false
        latest.current()
        return true
      }),
    [navigation],
  )
}

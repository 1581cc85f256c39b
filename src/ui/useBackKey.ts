import { useNavigation } from '@react-navigation/native'
import { useEffect, useRef } from 'react'
import { onHardwareBack } from '#/platform/device'

/** While the screen is in front, the back key does this. */
export function useBackKey(goBack: () => void): void {
  const navigation = useNavigation()
  const latest = useRef(goBack)
  latest.current = goBack
  useEffect(
    () =>
      onHardwareBack(() => {
        if (!navigation.isFocused()) return false
        latest.current()
        return true
      }),
    [navigation],
  )
}

import { NavigationContext } from '@react-navigation/native'
import { useContext, useEffect, useState } from 'react'
import { StatusBarLook } from './AppFrame'

/** Colours the system's status bar while the screen that it stands in has the focus. */
export function ScreenStatusBarLook({ color }: { color: string }) {
  const navigation = useContext(NavigationContext)
  const [isFocused, setFocused] = useState(() => navigation?.isFocused?.() ?? true)
  useEffect(() => {
    if (!navigation?.addListener) return
    const stops = [
      navigation.addListener('focus', () => setFocused(true)),
      navigation.addListener('blur', () => setFocused(false)),
    ]
    return () => {
      for (const stop of stops) stop()
    }
  }, [navigation])
  return isFocused && <StatusBarLook color={color} />
}

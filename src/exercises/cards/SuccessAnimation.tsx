import { useEffect, useState } from 'react'
import { StyleSheet } from 'react-native'
import { Animation } from '#/ui/pictures/Animation'
import success from '../../../assets/animations/success.json'

const DURATION = 800

/** Celebrates a right answer. It plays once and is gone. */
export function SuccessAnimation() {
  const [isShown, setIsShown] = useState(true)
  useEffect(() => {
    const timer = setTimeout(setIsShown, DURATION, false)
    return () => clearTimeout(timer)
  }, [])
  return isShown && <Animation source={success} style={StyleSheet.absoluteFill} />
}

import { useEffect, useRef } from 'react'
import { Animated, Easing } from 'react-native'
import { NATIVE_DRIVER } from './nativeDriver'
import { useReducedMotion } from './useReducedMotion'

/**
 * Swings between 0 and 1 while it is wanted, and rests at 0. On a device set to reduce motion, it stands at `still` instead.
 */
export function useLoop(isWanted: boolean | undefined, duration: number, still = 0): Animated.Value {
  const swing = useRef(new Animated.Value(0)).current
  const isReduced = useReducedMotion()
  useEffect(() => {
    if (!isWanted) return
    const move = (toValue: number) =>
      Animated.timing(swing, { toValue, duration, easing: Easing.out(Easing.ease), useNativeDriver: NATIVE_DRIVER })
    const loop = Animated.loop(Animated.sequence([move(1), move(0)]))
    if (isReduced) swing.setValue(still)
    else loop.start()
    return () => {
      loop.stop()
      swing.setValue(0)
    }
  }, [isWanted, duration, still, isReduced, swing])
  return swing
}

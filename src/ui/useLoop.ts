import { useEffect, useRef } from 'react'
import { Animated, Easing } from 'react-native'
import { NATIVE_DRIVER } from './nativeDriver'

/** Swings between 0 and 1 while it is wanted, and rests at 0. */
export function useLoop(isWanted: boolean | undefined, duration: number): Animated.Value {
  const swing = useRef(new Animated.Value(0)).current
  useEffect(() => {
    if (!isWanted) return
    const move = (toValue: number) =>
      Animated.timing(swing, { toValue, duration, easing: Easing.out(Easing.ease), useNativeDriver: NATIVE_DRIVER })
    const loop = Animated.loop(Animated.sequence([move(1), move(0)]))
    loop.start()
    return () => {
      loop.stop()
      swing.setValue(0)
    }
  }, [isWanted, duration, swing])
  return swing
}

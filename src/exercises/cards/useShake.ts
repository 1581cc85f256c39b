import { useEffect, useRef } from 'react'
import { Animated, Easing } from 'react-native'
import { NATIVE_DRIVER } from '#/ui/nativeDriver'
import { useReducedMotion } from '#/ui/useReducedMotion'

const inputRange = [0, 0.15, 0.35, 0.55, 0.75, 1]

/**
 * Returns a `transform` that shakes a view whenever the value changes, unless the system asks for little motion.
 * `progress` goes from 0 to 1 then, in any case.
 */
export function useShake(value: unknown) {
  const progress = useRef(new Animated.Value(0)).current
  const last = useRef(value)
  const isStill = useReducedMotion()
  useEffect(() => {
    if (last.current === value) return
    last.current = value
    progress.setValue(0)
    Animated.timing(progress, {
      toValue: 1,
      duration: 500,
      easing: Easing.linear,
      useNativeDriver: NATIVE_DRIVER,
    }).start()
  }, [value, progress])
  return {
    progress,
    transform: isStill
      ? []
      : [
          { translateX: progress.interpolate({ inputRange, outputRange: [0, -12, 12, -8, 4, 0] }) },
          {
            rotate: progress.interpolate({
              inputRange,
              outputRange: ['0deg', '-3deg', '3deg', '-2deg', '1deg', '0deg'],
            }),
          },
          { scale: progress.interpolate({ inputRange, outputRange: [1, 0.96, 1.03, 1.02, 1.01, 1] }) },
        ],
  }
}

import { useEffect, useRef } from 'react'
import { Animated } from 'react-native'
import { NATIVE_DRIVER } from '#/ui/nativeDriver'

/** A scale that bounces back from `from` to 1 whenever the value changes. */
export function usePop(value: unknown, from = 0.94): Animated.Value {
  const scale = useRef(new Animated.Value(1)).current
  const last = useRef(value)
  useEffect(() => {
    if (last.current === value) return
    last.current = value
    scale.setValue(from)
    Animated.spring(scale, { toValue: 1, speed: 14, bounciness: 16, useNativeDriver: NATIVE_DRIVER }).start()
  }, [value, scale, from])
  return scale
}

import { useEffect, useRef } from 'react'
import { Animated } from 'react-native'
import { NATIVE_DRIVER } from '#/ui/nativeDriver'

/** A scale that jumps a little when something comes true. */
export function usePop(isTrue: boolean): Animated.Value {
  const scale = useRef(new Animated.Value(1)).current
  useEffect(() => {
    if (!isTrue) return
    scale.setValue(0.94)
    Animated.spring(scale, { toValue: 1, speed: 14, bounciness: 16, useNativeDriver: NATIVE_DRIVER }).start()
  }, [isTrue, scale])
  return scale
}

import type { ReactNode } from 'react'
import { Animated } from 'react-native'
import { useLoop } from '#/ui/useLoop'

/** Lets a reaction beat like a heart. */
export function Pulse({ isOn, children }: { isOn?: boolean; children: ReactNode }) {
  const beat = useLoop(isOn, 500)
  if (!isOn) return children
  const scale = beat.interpolate({ inputRange: [0, 1], outputRange: [1, 1.05] })
  return <Animated.View style={{ transform: [{ scale }] }}>{children}</Animated.View>
}

import { useState } from 'react'
import { Animated, StyleSheet } from 'react-native'
import { NATIVE_DRIVER } from '#/ui/nativeDriver'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { useOnce } from '#/ui/useOnce'

/** Points once at the first word. */
export function HintHand({ onEnd }: { onEnd: () => void }) {
  const [transitionHand] = useState(() => new Animated.Value(20 * u))
  const [opacity] = useState(() => new Animated.Value(1))
  useOnce(() => {
    const move = Animated.sequence([
      Animated.timing(transitionHand, { toValue: -2 * u, delay: 500, duration: 750, useNativeDriver: NATIVE_DRIVER }),
      Animated.timing(opacity, { toValue: 0, duration: 250, useNativeDriver: NATIVE_DRIVER }),
    ])
    move.start(({ finished }) => finished && onEnd())
    return () => move.stop()
  })
  return (
    <Animated.Image
      source={require('../../../assets/img/hand.png')}
      resizeMode="contain"
      style={[styles.hand, { opacity, transform: [{ translateY: transitionHand }] }]}
    />
  )
}

const { vw, vh } = ScreenMetrics.SafeAreaWithHeader
const u = vh - 0.2
const HAND = Math.floor(15 * vw)

const styles = StyleSheet.create({
  hand: {
    position: 'absolute',
    zIndex: 11,
    top: 7 * u,
    start: 10 * vw,
    width: HAND,
    height: HAND,
    pointerEvents: 'none',
  },
})

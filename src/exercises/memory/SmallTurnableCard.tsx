import { type ReactNode, useEffect, useRef, useState } from 'react'
import { Animated, Easing, StyleSheet, View } from 'react-native'
import { NATIVE_DRIVER } from '#/ui/nativeDriver'

interface Props {
  size: number
  /** Shows the face, else the back. */
  active: boolean
  face: ReactNode
  back: ReactNode
}

/** Turns over whenever `active` changes. */
export function SmallTurnableCard({ size, active, face, back }: Props) {
  const turn = useRef(new Animated.Value(Number(active))).current
  const [showsFace, setShowsFace] = useState(active)

  // The sides change places while the card stands on its edge.
  useEffect(() => {
    const isHalfway = active !== showsFace
    Animated.timing(turn, {
      toValue: isHalfway ? 0.5 : Number(active),
      duration: 150,
      easing: isHalfway ? Easing.in(Easing.ease) : Easing.out(Easing.ease),
      useNativeDriver: NATIVE_DRIVER,
    }).start(({ finished }) => finished && setShowsFace(active))
  }, [active, showsFace, turn])

  const rotateY = turn.interpolate(
    showsFace
      ? { inputRange: [0.5, 1], outputRange: ['-90deg', '0deg'] }
      : { inputRange: [0, 0.5], outputRange: ['0deg', '90deg'] },
  )
  return (
    // While it stands on its edge, a browser would give it the clicks on other cards.
    <Animated.View
      style={{ width: size, height: size, pointerEvents: 'none', transform: [{ perspective: 5000 }, { rotateY }] }}
    >
      {/* Both are there from the start, so that a picture is loaded when its card turns. */}
      <View style={[StyleSheet.absoluteFill, !showsFace && styles.hidden]}>{face}</View>
      <View style={[StyleSheet.absoluteFill, showsFace && styles.hidden]}>{back}</View>
    </Animated.View>
  )
}

const styles = StyleSheet.create({ hidden: { opacity: 0 } })

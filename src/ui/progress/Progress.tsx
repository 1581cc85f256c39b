import { useEffect, useRef } from 'react'
import { Animated, Easing, StyleSheet, View, type ViewStyle } from 'react-native'
import { ColorHelper } from '../ColorHelper'
import { StyleConstants } from '../StyleConstants'

interface Props {
  width: number
  height: number
  /** The value of a full track. */
  max: number
  /** Reached by the light layer. */
  progress1: number
  /** Reached by the solid layer, which lies on the light one. */
  progress2: number
  colorPrimary: string
  backgroundColor?: string
  roundEdge?: boolean
  /** The light layer grows from the end of the solid one. */
  animated?: boolean
}

const STEP = 0.1
const STEP_MS = 10

/** Two values against the same maximum. */
export function Progress(props: Props) {
  const { width, height, max, progress1, progress2, colorPrimary, backgroundColor, roundEdge, animated } = props
  const { BORDER_RADIUS_SMALL, BORDER_RADIUS_LARGE } = StyleConstants
  const radius = height === 10 ? BORDER_RADIUS_SMALL : BORDER_RADIUS_LARGE
  const lightColor = ColorHelper.getRGBAStringFromHex(colorPrimary, 0.5)
  const lengthOf = (value: number) => (max > 0 ? (width * value) / max : 0)

  const layer = (value: number, color: string): ViewStyle => {
    const length = lengthOf(value)
    const endRadius = roundEdge || animated ? radius : width - length > 5 ? 0 : 5
    return {
      height,
      width: length,
      backgroundColor: color,
      borderTopStartRadius: radius,
      borderBottomStartRadius: radius,
      borderTopEndRadius: endRadius,
      borderBottomEndRadius: endRadius,
    }
  }

  return (
    <View style={[styles.track, { width, height, backgroundColor, borderRadius: radius }]}>
      {animated ? (
        <GrowingLayer
          from={progress2}
          to={progress1}
          lengthOf={lengthOf}
          style={{
            height,
            start: lengthOf(progress2) - radius / 2,
            backgroundColor: lightColor,
            borderTopEndRadius: radius,
            borderBottomEndRadius: radius,
          }}
        />
      ) : (
        <View style={[styles.layer, layer(progress1, lightColor)]} />
      )}
      <View style={[styles.layer, layer(progress2, colorPrimary)]} />
    </View>
  )
}

interface GrowingProps {
  from: number
  to: number
  lengthOf: (value: number) => number
  style: ViewStyle
}

/** Grows once, ten units a second in whole steps; later changes show at once. */
function GrowingLayer({ from, to, lengthOf, style }: GrowingProps) {
  const growth = useRef(new Animated.Value(0)).current
  const start = useRef({ from, steps: Math.max(0, Math.ceil((to - from) / STEP - 1e-9)) }).current

  useEffect(() => {
    const growing = Animated.timing(growth, {
      toValue: 1,
      duration: start.steps * STEP_MS,
      easing: Easing.linear,
      useNativeDriver: false,
    })
    growing.start()
    return () => growing.stop()
  }, [growth, start])

  const reached = lengthOf(start.from + start.steps * STEP) - lengthOf(from)
  const width = growth.interpolate({ inputRange: [0, 1], outputRange: [0, Math.max(0, reached)] })
  return <Animated.View style={[styles.layer, style, { width }]} />
}

const styles = StyleSheet.create({
  track: { marginTop: 5, overflow: 'hidden' },
  layer: { position: 'absolute', top: 0, start: 0 },
})

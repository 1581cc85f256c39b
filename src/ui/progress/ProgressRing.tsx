import { useEffect, useRef } from 'react'
import { Animated } from 'react-native'
import Svg, { Circle } from 'react-native-svg'
import { type RingProps, ringGeometry } from './ringGeometry'

const AnimatedCircle = Animated.createAnimatedComponent(Circle)

/** A track, and over it an arc that fills it clockwise. */
export function ProgressRing(props: RingProps) {
  const { size, lineWidth, fill, color, trackColor, trackWidth = lineWidth / 2, sweep = 360 } = props
  const { center, radius, length, around, start } = ringGeometry(props)
  const shown = useRef(new Animated.Value(0)).current

  useEffect(() => {
    Animated.timing(shown, { toValue: fill, duration: 1000, useNativeDriver: false }).start()
  }, [shown, fill])

  const circle = {
    cx: center,
    cy: center,
    r: radius,
    fill: 'none',
    origin: [center, center] as number[],
    rotation: start,
  }
  return (
    <Svg width={size} height={size}>
      <Circle
        {...circle}
        stroke={trackColor}
        strokeWidth={trackWidth}
        strokeLinecap="round"
        strokeDasharray={sweep < 360 ? [length, around] : undefined}
      />
      <AnimatedCircle
        {...circle}
        stroke={color}
        strokeWidth={lineWidth}
        strokeLinecap={fill > 0 ? 'round' : 'butt'}
        strokeDasharray={[length, around]}
        strokeDashoffset={shown.interpolate({ inputRange: [0, 100], outputRange: [length, 0] })}
      />
    </Svg>
  )
}

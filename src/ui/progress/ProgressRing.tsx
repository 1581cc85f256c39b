import { useEffect, useRef } from 'react'
import { Animated } from 'react-native'
import Svg, { Circle } from 'react-native-svg'
import { type RingProps, ringGeometry } from './ringGeometry'

const AnimatedCircle = Animated.createAnimatedComponent(Circle)

/** A track all round, and over it an arc from the top clockwise. */
export function ProgressRing(props: RingProps) {
  const { size, lineWidth, fill, color, trackColor } = props
  const { center, radius, length } = ringGeometry(props)
  const shown = useRef(new Animated.Value(0)).current

  useEffect(() => {
    Animated.timing(shown, { toValue: fill, duration: 1000, useNativeDriver: false }).start()
  }, [shown, fill])

  const circle = { cx: center, cy: center, r: radius, fill: 'none' }
  return (
    <Svg width={size} height={size}>
      <Circle {...circle} stroke={trackColor} strokeWidth={lineWidth / 2} />
      <AnimatedCircle
        {...circle}
        stroke={color}
        strokeWidth={lineWidth}
        strokeLinecap={fill > 0 ? 'round' : 'butt'}
        strokeDasharray={[length, length]}
        strokeDashoffset={shown.interpolate({ inputRange: [0, 100], outputRange: [length, 0] })}
        origin={[center, center]}
        rotation={-90}
      />
    </Svg>
  )
}

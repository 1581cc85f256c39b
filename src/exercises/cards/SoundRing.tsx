import { type Ref, useImperativeHandle, useRef } from 'react'
import { Animated, Easing } from 'react-native'
import Svg, { Circle } from 'react-native-svg'
import { ringShape } from './ringShape'

export interface SoundRingControls {
  /** From empty to full in this time. */
  fill(duration: number): void
  /** Stays as it is. */
  hold(): void
  empty(): void
}

export interface SoundRingProps {
  ref?: Ref<SoundRingControls>
  size: number
  lineWidth: number
  color: string
}

const AnimatedCircle = Animated.createAnimatedComponent(Circle)

/** Shows how far a sound has come. */
export function SoundRing({ ref, size, lineWidth, color }: SoundRingProps) {
  const { length, circle, track } = ringShape(size, lineWidth)
  const share = useRef(new Animated.Value(0)).current

  useImperativeHandle(
    ref,
    () => ({
      fill(duration) {
        share.setValue(0)
        Animated.timing(share, { toValue: 1, duration, easing: Easing.ease, useNativeDriver: false }).start()
      },
      hold: () => share.stopAnimation(),
      empty: () => share.setValue(0),
    }),
    [share],
  )

  return (
    <Svg width={size} height={size}>
      <Circle {...circle} {...track} />
      <AnimatedCircle
        {...circle}
        stroke={color}
        strokeWidth={lineWidth}
        strokeLinecap="round"
        // Round ends make a dot of an empty arc.
        strokeOpacity={share.interpolate({ inputRange: [0, 0.001], outputRange: [0, 1], extrapolate: 'clamp' })}
        strokeDasharray={[length, length]}
        strokeDashoffset={share.interpolate({ inputRange: [0, 1], outputRange: [length, 0] })}
        origin={[size / 2, size / 2]}
        rotation={-90}
      />
    </Svg>
  )
}

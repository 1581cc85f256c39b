import { type ReactNode, useEffect, useRef } from 'react'
import { Animated, type StyleProp, type ViewStyle } from 'react-native'
import { NATIVE_DRIVER } from '../nativeDriver'

interface Props {
  isRaised: boolean
  /** How far below its place, and how much larger, it stands otherwise. */
  lowered: { translateY: number; scale: number }
  style: StyleProp<ViewStyle>
  children: ReactNode
}

/** A label that moves up when its field needs the place. */
export function Raised({ isRaised, lowered, style, children }: Props) {
  const raised = useRef(new Animated.Value(isRaised ? 1 : 0)).current

  useEffect(() => {
    Animated.timing(raised, { toValue: isRaised ? 1 : 0, duration: 150, useNativeDriver: NATIVE_DRIVER }).start()
  }, [raised, isRaised])

  const translateY = raised.interpolate({ inputRange: [0, 1], outputRange: [lowered.translateY, 0] })
  const scale = raised.interpolate({ inputRange: [0, 1], outputRange: [lowered.scale, 1] })
  return (
    <Animated.View aria-hidden style={[style, { transform: [{ translateY }, { scale }] }]}>
      {children}
    </Animated.View>
  )
}

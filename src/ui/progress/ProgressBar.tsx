import { useEffect, useRef, useState } from 'react'
import { Animated, StyleSheet, View } from 'react-native'
import { isLayoutRightToLeft } from '#/platform/device'
import { NATIVE_DRIVER } from '../nativeDriver'
import { StyleConstants } from '../StyleConstants'

interface Props {
  /** 0 to 1. */
  fill?: number
  color?: string
  backgroundColor?: string
  /** With square ends. */
  isThin?: boolean
}

/** Returns 0 for NaN, too, which a course without points has. */
const within = (fill: number) => Math.min(Math.max(fill || 0, 0), 1)

export function ProgressBar(props: Props) {
  const { fill = 0, color, backgroundColor = StyleConstants.COLORS.LIGHT_GREY_3, isThin } = props
  const share = within(fill)
  const [width, setWidth] = useState(0)
  const animated = useRef(new Animated.Value(share)).current

  useEffect(() => {
    Animated.timing(animated, { toValue: share, duration: 300, useNativeDriver: NATIVE_DRIVER }).start()
  }, [animated, share])

  const hidden = isLayoutRightToLeft() ? width : -width
  const translateX = animated.interpolate({ inputRange: [0, 1], outputRange: [hidden, 0] })
  return (
    <View
      accessible
      role="progressbar"
      // Phones' screen readers tell no value without its range.
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(share * 100)}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      style={[styles.track, isThin && styles.thin, { backgroundColor }]}
    >
      {width > 0 && (
        <Animated.View
          style={[styles.fill, isThin && styles.thin, { backgroundColor: color, transform: [{ translateX }] }]}
        />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  track: { height: 8, borderRadius: 4, alignSelf: 'stretch', overflow: 'hidden' },
  thin: { height: 4, borderRadius: 0 },
  fill: { height: 8, borderRadius: 4 },
})

import { useEffect, useRef } from 'react'
import { Animated, Pressable, StyleSheet, View } from 'react-native'
import { isLayoutRightToLeft } from '#/platform/device'
import { NATIVE_DRIVER } from '../nativeDriver'
import { StyleConstants } from '../StyleConstants'
import { usePrimaryColor } from '../usePrimaryColor'

interface Props {
  switchOn: boolean
  /** Where the knob already stands while the owner works on `switchOn`. */
  knobOn?: boolean
  onPress: () => void
  /** Read out by screen readers. */
  label?: string
  testID?: string
}

/** A settings row's switch, at the row's end. A press changes nothing by itself: the owner changes `switchOn`. */
export function StyledSwitchToggle({ switchOn, knobOn = switchOn, onPress, label, testID }: Props) {
  const colorPrimary = usePrimaryColor()
  const position = useRef(new Animated.Value(knobOn ? 1 : 0)).current

  useEffect(() => {
    Animated.timing(position, { toValue: knobOn ? 1 : 0, duration: 180, useNativeDriver: NATIVE_DRIVER }).start()
  }, [position, knobOn])

  const travel = isLayoutRightToLeft() ? -ON_OFFSET : ON_OFFSET
  return (
    <View style={styles.place}>
      <Pressable
        role="switch"
        aria-label={label}
        aria-checked={switchOn}
        testID={testID}
        hitSlop={8}
        onPress={onPress}
        style={[styles.track, !knobOn && styles.off]}
      >
        <Animated.View
          style={[StyleSheet.absoluteFill, styles.on, { backgroundColor: colorPrimary, opacity: position }]}
        />
        <Animated.View
          style={[
            styles.knob,
            !knobOn && styles.lifted,
            { transform: [{ translateX: position.interpolate({ inputRange: [0, 1], outputRange: [0, travel] }) }] },
          ]}
        />
      </Pressable>
    </View>
  )
}

const { COLORS, HORIZONTAL_PADDING } = StyleConstants
const ON_OFFSET = 19

const styles = StyleSheet.create({
  place: {
    position: 'absolute',
    end: HORIZONTAL_PADDING,
    width: 52,
    height: 33,
    alignItems: 'center',
    justifyContent: 'center',
  },
  track: {
    width: 52,
    height: 33,
    paddingHorizontal: 1,
    borderRadius: 20,
    borderWidth: 1,
    borderColor: COLORS.LIGHT_GREY_2,
    backgroundColor: COLORS.WHITE,
    justifyContent: 'center',
    overflow: 'hidden',
  },
  off: { borderColor: COLORS.LIGHT_GREY_3 },
  on: { borderRadius: 20 },
  knob: {
    width: 29,
    height: 29,
    borderRadius: 18,
    borderWidth: 0.5,
    borderColor: COLORS.LIGHT_GREY_2,
    backgroundColor: COLORS.WHITE,
  },
  lifted: { boxShadow: '0 3px 6px rgba(0,0,0,0.34)' },
})

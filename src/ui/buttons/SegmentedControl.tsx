import { useState } from 'react'
import { Animated, Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native'
import { isLayoutRightToLeft } from '#/platform/device'
import { NATIVE_DRIVER } from '../nativeDriver'
import { ScreenMetrics } from '../ScreenMetrics'
import { StyleConstants } from '../StyleConstants'
import { setTestID } from '../setTestID'
import { FixedText } from '../texts/FixedText'

interface Segment {
  text: string
  onPress: () => void
  /** Shown behind the text unless it is 0. */
  numbers?: number
}

interface Props {
  /** Two or more. */
  buttons: Segment[]
  style?: StyleProp<ViewStyle>
}

const { BORDER_RADIUS_LARGE, COLORS, FONT_FAMILIES, FONT_SIZES, PADDING_MEDIUM } = StyleConstants
const WIDTH = 100 * ScreenMetrics.AllArea.vw - 2 * PADDING_MEDIUM

const countOf = (numbers?: number) => (numbers ? ` (${numbers})` : '')

export function SegmentedControl({ buttons, style }: Props) {
  const [active, setActive] = useState(0)
  const [position] = useState(() => new Animated.Value(0))
  const segmentWidth = Math.floor(WIDTH / buttons.length)
  const step = (WIDTH - 4 - segmentWidth) / (buttons.length - 1)

  const choose = (index: number) => {
    buttons[index].onPress()
    setActive(index)
    Animated.timing(position, { toValue: index, useNativeDriver: NATIVE_DRIVER }).start()
  }

  const translateX = Animated.multiply(position, isLayoutRightToLeft() ? -step : step)
  return (
    <View style={[styles.container, style]}>
      <View role="tablist" style={styles.bar}>
        <Animated.View style={[styles.marker, { width: segmentWidth, transform: [{ translateX }] }]} />
        {buttons.map(({ text, numbers }, index) => (
          <Pressable
            key={text}
            {...setTestID(`Button${text}`)}
            role="tab"
            aria-selected={index === active}
            onPress={() => choose(index)}
            style={[styles.segment, { width: segmentWidth - 4 }]}
          >
            <FixedText numberOfLines={2} style={styles.text}>
              {text}
              <Text style={styles.numbers}>{countOf(numbers)}</Text>
            </FixedText>
          </Pressable>
        ))}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  container: {
    alignSelf: 'stretch',
    height: 48 + 2 * PADDING_MEDIUM,
    padding: PADDING_MEDIUM,
    alignItems: 'center',
    justifyContent: 'center',
  },
  bar: {
    alignSelf: 'stretch',
    height: 48,
    flexDirection: 'row',
    backgroundColor: COLORS.GRAY_100,
    borderRadius: BORDER_RADIUS_LARGE,
  },
  marker: {
    position: 'absolute',
    top: 2,
    start: 2,
    height: 44,
    backgroundColor: COLORS.WHITE,
    borderRadius: BORDER_RADIUS_LARGE,
  },
  segment: { height: 44, margin: 2, flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  text: { flexShrink: 1, textAlign: 'center', fontFamily: FONT_FAMILIES.NORMAL, fontSize: FONT_SIZES.NORMAL },
  numbers: { color: 'red', fontFamily: FONT_FAMILIES.LARGE },
})

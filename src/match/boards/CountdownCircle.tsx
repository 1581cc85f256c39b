import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { ColorHelper } from '#/ui/ColorHelper'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'

interface Props {
  number: number
  colorPrimary: string
  style?: StyleProp<ViewStyle>
}

/** The seconds that are left. */
export function CountdownCircle({ number, colorPrimary, style }: Props) {
  const borderColor = ColorHelper.lightenDarkenColor(colorPrimary, 100)
  return (
    <View role="timer" style={[styles.circle, { borderColor }, style]}>
      <FixedText style={styles.number}>{number}</FixedText>
    </View>
  )
}

const { COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN } = StyleConstants
const { vh } = ScreenMetrics.SafeArea
const DIAMETER = Math.min(100, Math.round(10 * vh))

/** Raises a circle over the edge that it belongs to. */
export const CIRCLE_RISE = Math.min(55, 6 * vh)

const styles = StyleSheet.create({
  circle: {
    width: DIAMETER,
    height: DIAMETER,
    borderRadius: Math.min(50, Math.round(5 * vh)),
    borderWidth: 1,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: COLORS.WHITE,
  },
  number: {
    fontFamily: FONT_FAMILIES_REDESIGN.BOLD,
    fontSize: Math.min(FONT_SIZES_REDESIGN.HEADLINE_LARGE, 3 * vh),
    color: COLORS.GRAY_700,
  },
})

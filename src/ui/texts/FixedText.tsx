import type { RefAttributes } from 'react'
import { Platform, StyleSheet, Text, type TextProps, type TextStyle } from 'react-native'
import { PlatformConstants } from '../PlatformConstants'

const { FONT_BOLD, FONT_COND_SEMIBOLD, FONT_SEMIBOLD } = PlatformConstants
const weights: Record<string, TextStyle | undefined> = {
  [FONT_BOLD]: { fontWeight: '700' },
  [FONT_SEMIBOLD]: { fontWeight: '600' },
  [FONT_COND_SEMIBOLD]: { fontWeight: '600' },
}

/** Arabic or Japanese letters come from the system's font. Only a browser has to be told to take a bold one. */
export const weightOf = (style: TextProps['style']) =>
  Platform.OS === 'web' ? weights[StyleSheet.flatten(style)?.fontFamily ?? ''] : undefined

/** Aligns a text with the start of the layout in every language. Phones mirror "left"; in a browser, index.html does. */
export const NATURAL_ALIGN = Platform.OS === 'web' ? ('inherit' as 'left') : 'left'

/** A text that keeps its size whatever text size is set on the device. */
export function FixedText({ style, children, ...others }: TextProps & RefAttributes<Text>) {
  return (
    <Text
      {...others}
      allowFontScaling={false}
      lineBreakStrategyIOS="standard"
      style={[styles.natural, weightOf(style), style, roomAbove(style)]}
    >
      {/* An iPhone measures an empty text as an "I" without a width, and remembers it for every "I" that looks the same. */}
      {Platform.OS === 'ios' && children === '' ? '\u200b' : children}
    </Text>
  )
}

/**
 * Adds room above a text whose lines are low. An iPhone would cut its letters there: Thai loses its tones, and "Ễ" its
 * marks.
 */
function roomAbove(style: TextProps['style']): TextStyle | undefined {
  if (Platform.OS !== 'ios') return
  const flat = StyleSheet.flatten(style) ?? {}
  const { fontSize = 14, lineHeight = 2 * fontSize } = flat
  if (lineHeight >= 1.4 * fontSize) return
  const room = Math.round(0.4 * fontSize)
  const own = (side: 'padding' | 'margin') => Number(flat[`${side}Top`] ?? flat[`${side}Vertical`] ?? flat[side] ?? 0)
  return { paddingTop: own('padding') + room, marginTop: own('margin') - room }
}

const styles = StyleSheet.create({
  natural: { textAlign: NATURAL_ALIGN },
})

import { Platform, StyleSheet, View } from 'react-native'
import { isLayoutRightToLeft } from '#/platform/device'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'

/** English, and so from the left whatever the interface's language is. */
export function Definition({ text, barColor }: { text: string; barColor?: string }) {
  const definition = <FixedText style={styles.text}>{text}</FixedText>
  if (!barColor) return definition
  return <View style={[styles.besideBar, { borderStartColor: barColor }]}>{definition}</View>
}

const { COLORS, FONT_FAMILIES, FONT_SIZES, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  besideBar: { paddingStart: PADDING_SMALL, borderStartWidth: 2 },
  text: {
    writingDirection: 'ltr',
    // Phones turn the sides of a text with the layout, browsers don't.
    textAlign: Platform.OS !== 'web' && isLayoutRightToLeft() ? 'right' : 'left',
    fontFamily: FONT_FAMILIES.NORMAL,
    fontSize: FONT_SIZES.NORMAL,
    color: COLORS.DARK_GREY_2,
  },
})

import { Platform, StyleSheet } from 'react-native'
import { isLayoutRightToLeft } from '#/platform/device'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'

/** English, and so from the left whatever the interface's language is. */
export const Definition = ({ text }: { text: string }) => <FixedText style={styles.text}>{text}</FixedText>

const { COLORS, FONT_FAMILIES, FONT_SIZES } = StyleConstants

const styles = StyleSheet.create({
  text: {
    writingDirection: 'ltr',
    // Phones turn the sides of a text with the layout, browsers don't.
    textAlign: Platform.OS !== 'web' && isLayoutRightToLeft() ? 'right' : 'left',
    fontFamily: FONT_FAMILIES.NORMAL,
    fontSize: FONT_SIZES.NORMAL,
    color: COLORS.DARK_GREY_2,
  },
})

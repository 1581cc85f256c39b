import { type StyleProp, StyleSheet, type TextStyle } from 'react-native'
import { StyleConstants } from '../StyleConstants'

export interface TextWidgetProps {
  text: string
  style?: StyleProp<TextStyle>
}

export interface AlignedTextProps extends TextWidgetProps {
  center?: boolean
  testId?: string
}

const { FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN, PADDING_LARGE, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants

type Role = keyof typeof FONT_SIZES_REDESIGN

const face = (role: Role): TextStyle => ({
  fontFamily: FONT_FAMILIES_REDESIGN[role],
  fontSize: FONT_SIZES_REDESIGN[role],
  // The inner width of a container with the large side insets.
  maxWidth: StyleConstants.WINDOW_WIDTH - 2 * PADDING_LARGE,
})

/** The looks of the kit's text widgets. None sets a colour. */
export const textStyles = StyleSheet.create({
  heading: { ...face('HEADLINE_LARGE'), marginVertical: PADDING_MEDIUM },
  headingSmall: { ...face('HEADLINE_SMALL'), marginVertical: PADDING_SMALL },
  regular: face('TEXT'),
  bold: face('TEXT_IMPORTANT'),
  button: face('BUTTON'),
  small: face('SMALL'),
  center: { textAlign: 'center' },
})

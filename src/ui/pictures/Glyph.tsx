import { type StyleProp, Text, type TextStyle } from 'react-native'

export interface GlyphProps {
  font: string
  code: number
  style?: StyleProp<TextStyle>
}

/** A letter of an icon font. */
export const Glyph = ({ font, code, style }: GlyphProps) => (
  <Text aria-hidden allowFontScaling={false} style={[{ fontFamily: font }, style]}>
    {String.fromCodePoint(code)}
  </Text>
)

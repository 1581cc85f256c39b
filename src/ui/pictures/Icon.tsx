import { type StyleProp, StyleSheet, Text, type TextStyle } from 'react-native'
import { fontFamily } from '../texts/fontFamily'
import glyphs from './iconGlyphs.json'
import { ICONS, type IconName } from './icons'

interface Props {
  name: IconName
  size?: number
  color?: string
  style?: StyleProp<TextStyle>
}

/** A stock icon. It only decorates: what a button does is said by its text or its label. */
export function Icon({ name, size = 12, color, style }: Props) {
  return (
    <Text aria-hidden allowFontScaling={false} style={[styles.icon, { fontSize: size, color }, style]}>
      {String.fromCodePoint(glyphs[ICONS[name]])}
    </Text>
  )
}

const styles = StyleSheet.create({ icon: { fontFamily: fontFamily('AppIcons', true) } })

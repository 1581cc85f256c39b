import { type StyleProp, StyleSheet, Text, type TextStyle } from 'react-native'
import { isLayoutRightToLeft } from '#/platform/device'
import { fontFamily } from '../texts/fontFamily'
import glyphs from './iconGlyphs.json'
import { ICONS, type IconName } from './icons'

interface Props {
  name: IconName
  size?: number
  color?: string
  /** For an arrow that points the same way in every layout. */
  isFixed?: boolean
  style?: StyleProp<TextStyle>
}

type Glyph = keyof typeof glyphs

/** What points on or back turns with the layout. */
const turned: Partial<Record<Glyph, Glyph>> = {
  'arrow-back': 'arrow-forward',
  'arrow-forward': 'arrow-back',
  'chevron-back': 'chevron-forward',
  'chevron-forward': 'chevron-back',
}

/** A stock icon. It only decorates: what a button does is said by its text or its label. */
export function Icon({ name, size = 12, color, isFixed, style }: Props) {
  const glyph = ICONS[name]
  const shown = isLayoutRightToLeft() && !isFixed ? (turned[glyph] ?? glyph) : glyph
  return (
    <Text aria-hidden allowFontScaling={false} style={[styles.icon, { fontSize: size, color }, style]}>
      {String.fromCodePoint(glyphs[shown])}
    </Text>
  )
}

const styles = StyleSheet.create({ icon: { fontFamily: fontFamily('AppIcons', true) } })

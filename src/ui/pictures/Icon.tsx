import type { StyleProp, TextStyle } from 'react-native'
import { isLayoutRightToLeft } from '#/platform/device'
import { Glyph } from './Glyph'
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

type GlyphName = keyof typeof glyphs

/** Arrows that turn with the layout. */
const turned: Partial<Record<GlyphName, GlyphName>> = {
  'arrow-back': 'arrow-forward',
  'arrow-forward': 'arrow-back',
  'chevron-back': 'chevron-forward',
  'chevron-forward': 'chevron-back',
}
/** The same for a drawing that has no counterpart. */
const mirrored: readonly GlyphName[] = ['log-out-outline']
const MIRROR = { transform: [{ scaleX: -1 }] }

/** A stock icon. It only decorates: what a button does is said by its text or its label. */
export function Icon({ name, size = 12, color, isFixed, style }: Props) {
  const glyph = ICONS[name]
  const turns = isLayoutRightToLeft() && !isFixed
  const shown = (turns && turned[glyph]) || glyph
  return (
    <Glyph
      font="AppIcons"
      code={glyphs[shown]}
      style={[{ fontSize: size, color }, turns && mirrored.includes(glyph) && MIRROR, style]}
    />
  )
}

import type { StyleProp, TextStyle } from 'react-native'
import AppIconFont from '../../../assets/fonts/AppIconFont.json'
import { Glyph } from './Glyph'

export type AppIconName = 'course-overview' | 'dictionary' | 'bell' | 'badge' | 'user' | 'slug'

const codes = Object.fromEntries(AppIconFont.icons.map(({ properties: { name, code } }) => [name, code]))

/** One of the app's own six glyphs. Colour and size come from the style. */
export function AppIcon({ name, style }: { name: AppIconName; style?: StyleProp<TextStyle> }) {
  return <Glyph font={family} code={codes[name]} style={style} />
}

const family = AppIconFont.preferences.fontPref.metadata.fontFamily

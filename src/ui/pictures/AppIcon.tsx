import { type StyleProp, StyleSheet, Text, type TextStyle } from 'react-native'
import AppIconFont from '../../../assets/fonts/AppIconFont.json'
import { fontFamily } from '../texts/fontFamily'

export type AppIconName = 'course-overview' | 'dictionary' | 'bell' | 'badge' | 'user' | 'slug'

const codes = Object.fromEntries(AppIconFont.icons.map(({ properties: { name, code } }) => [name, code]))

/** One of the app's own six glyphs. Colour and size come from the style. */
export function AppIcon({ name, style }: { name: AppIconName; style?: StyleProp<TextStyle> }) {
  return (
    <Text aria-hidden allowFontScaling={false} style={[styles.icon, style]}>
      {String.fromCodePoint(codes[name])}
    </Text>
  )
}

const family = AppIconFont.preferences.fontPref.metadata.fontFamily
const styles = StyleSheet.create({ icon: { fontFamily: fontFamily(family, true) } })

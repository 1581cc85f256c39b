/*
 * Wraps the platform's text field for dictionary searches, with the host holding the text.
 */
import { Platform, type StyleProp, StyleSheet, TextInput, type TextStyle } from 'react-native'
import { t } from '#/texts/texts'
import { StyleConstants } from '#/ui/StyleConstants'

interface Props {
  filter: string
  textChanged: (text: string) => void
  /**
   * Comes after the field's own style, so it wins where both set the same property.
   */
  style?: StyleProp<TextStyle>
}

/**
 * The field is controlled: a host that doesn't pass the typed text back as filter makes it return
 * to the old one.
 */
export function SearchInput({ filter, textChanged, style }: Props) {
  // Serves as placeholder and as accessible name, because the placeholder is gone as soon as there
  // is a text.
  const label = t('FORM_PLACEHOLDER_DICTIONARY__FILTER')
  return (
    <TextInput
      aria-label={label}
      value={filter}
      onChangeText={textChanged}
      placeholder={label}
      placeholderTextColor={StyleConstants.PLACEHOLDER_TEXT_COLOR}
      allowFontScaling={false}
      autoCapitalize="none"
      autoCorrect={false}
      returnKeyType="search"
      underlineColorAndroid="transparent"
      style={[styles.input, style]}
    />
  )
}

const { COLORS, FONT_FAMILIES, FONT_SIZES } = StyleConstants

const styles = StyleSheet.create({
  input: {
    flex: 1,
    height: 44,
    padding: 0,
    fontFamily: FONT_FAMILIES.NORMAL,
    // A phone's browser zooms into fields with smaller letters.
    fontSize: Platform.OS === 'web' ? FONT_SIZES.LARGE : FONT_SIZES.NORMAL,
    color: COLORS.DARK_GREY_3,
    ...(Platform.OS === 'web' && ({ outlineStyle: 'none', textAlign: 'start' } as object)),
  },
})

import { Platform, StyleSheet, TextInput, View } from 'react-native'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import { StyleConstants } from '#/ui/StyleConstants'

/** The search field. Its host owns the text. */
export function Header({ filter, textChanged }: { filter: string; textChanged: (text: string) => void }) {
  const label = t('FORM_PLACEHOLDER_DICTIONARY__FILTER')
  return (
    <View style={styles.bar}>
      <View style={styles.field}>
        <Icon name="ios-search" size={20} color={GREY} style={styles.lens} />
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
          style={styles.input}
        />
        <Touchable
          aria-label={t('BUTTON_BADGES__CLOSE')}
          aria-hidden={!filter}
          disabled={!filter}
          onPress={() => textChanged('')}
          style={[styles.clear, !filter && styles.hidden]}
        >
          <Icon name="ios-close-circle" size={20} color={GREY} />
        </Touchable>
      </View>
    </View>
  )
}

const GREY = '#aaa'
const { COLORS, FONT_FAMILIES, FONT_SIZES, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  bar: { height: 60, padding: PADDING_SMALL, backgroundColor: COLORS.LIGHT_GREY_1 },
  field: { height: 44, flexDirection: 'row', alignItems: 'center', borderRadius: 22, backgroundColor: COLORS.WHITE },
  lens: { width: 44, textAlign: 'center' },
  input: {
    flex: 1,
    height: 44,
    padding: 0,
    fontFamily: FONT_FAMILIES.NORMAL,
    // A phone's browser zooms into fields with smaller letters.
    fontSize: FONT_SIZES.LARGE,
    color: COLORS.DARK_GREY_3,
    ...(Platform.OS === 'web' && ({ outlineStyle: 'none', textAlign: 'start' } as object)),
  },
  clear: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  hidden: { opacity: 0 },
})

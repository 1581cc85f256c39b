import { StyleSheet, View } from 'react-native'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import { StyleConstants } from '#/ui/StyleConstants'
import { SearchInput } from '../search/SearchInput'

/** The search field. Its host owns the text. */
export function Header({ filter, textChanged }: { filter: string; textChanged: (text: string) => void }) {
  return (
    <View style={styles.bar}>
      <View style={styles.field}>
        <Icon name="ios-search" size={20} color={GREY} style={styles.lens} />
        <SearchInput filter={filter} textChanged={textChanged} style={styles.input} />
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
const { COLORS, FONT_SIZES, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  bar: { height: 60, padding: PADDING_SMALL, backgroundColor: COLORS.LIGHT_GREY_1 },
  field: { height: 44, flexDirection: 'row', alignItems: 'center', borderRadius: 22, backgroundColor: COLORS.WHITE },
  lens: { width: 44, textAlign: 'center' },
  input: { fontSize: FONT_SIZES.LARGE },
  clear: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  hidden: { opacity: 0 },
})

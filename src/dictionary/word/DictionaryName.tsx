import { useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import { LanguageTables } from '#/core/LanguageTables'
import { Icon } from '#/ui/pictures/Icon'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'

const { MAP_DICT } = LanguageTables

/** Which dictionary a sense comes from. */
export function DictionaryName({ id = 'Verbaro', colorPrimary }: { id?: string; colorPrimary: string }) {
  const name = MAP_DICT[id]
  useEffect(() => {
    if (!name) console.info(`New dictionary found in verbaro API: ${id}`)
  }, [id, name])
  return (
    <View style={styles.chip}>
      <Icon name="book" size={14} color={colorPrimary} />
      <FixedText style={styles.name}>{(name ?? MAP_DICT.Verbaro ?? '').toUpperCase()}</FixedText>
    </View>
  )
}

const { COLORS, FONT_FAMILIES, FONT_SIZES } = StyleConstants

const styles = StyleSheet.create({
  chip: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingVertical: 6,
    paddingHorizontal: 12,
    borderRadius: 16,
    backgroundColor: COLORS.LIGHT_GREY_2,
  },
  name: { fontFamily: FONT_FAMILIES.BUTTON, fontSize: FONT_SIZES.XSMALL, color: COLORS.DARK_GREY_2 },
})

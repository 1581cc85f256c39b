import { StyleSheet, View } from 'react-native'
import type { LocaleTable } from '#/core/seeds/SeedLocales'
import { isLayoutRightToLeft } from '#/platform/device'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import type { DictionarySense } from '../dictionaryRequests'
import { type SearchedWord, shownTranslations } from '../senses'
import { Definition } from '../word/Definition'
import { DictionaryName } from '../word/DictionaryName'
import { Translation } from '../word/SenseListElement'
import { useAddedCodes } from '../word/useAddedCodes'
import { FlagComponent } from './FlagComponent'

interface Props {
  item: DictionarySense
  /** Within its group, from 0. */
  index: number
  /** The languages whose translations are shown. */
  languageCodes: string[]
  allLocales: LocaleTable
  wordItem: SearchedWord
  colorPrimary: string
  userId: string
  senseClicked: (sense: DictionarySense) => void
}

/** One meaning of a word, with the flags of the personal courses that have it already. */
export function SenseListElement(props: Props) {
  const { item, index, languageCodes, allLocales, wordItem, colorPrimary, userId, senseClicked } = props
  const flags = useAddedCodes(userId, item).flatMap((code) => allLocales[code]?.image ?? [])
  const readsEnglish = languageCodes.includes('en') || wordItem.language === 'ENGLISH'
  return (
    <Touchable onPress={() => senseClicked(item)} style={({ pressed }) => [styles.card, pressed && styles.pressed]}>
      <View style={[styles.content, flags.length > 0 && styles.belowFlags]}>
        <View style={styles.line}>
          <FixedText style={styles.number}>{index + 1}</FixedText>
          <View style={styles.translations}>
            {shownTranslations(item, languageCodes).map((name) => (
              <Translation key={name} sense={item} languageName={name} allLocales={allLocales} />
            ))}
          </View>
        </View>
        {readsEnglish && !!item.definition && (
          <View style={[styles.definition, { borderStartColor: colorPrimary }]}>
            <Definition text={item.definition} />
          </View>
        )}
        <DictionaryName id={item.dictionary || undefined} colorPrimary={colorPrimary} />
      </View>
      <Icon
        name={isLayoutRightToLeft() ? 'ios-arrow-back' : 'ios-arrow-forward'}
        size={18}
        color={StyleConstants.COLORS.LIGHT_GREY_3}
      />
      <View style={styles.flags}>
        {flags.map((name) => (
          <View key={name} style={styles.flag}>
            <FlagComponent imgName={name} width={14} height={10} />
          </View>
        ))}
      </View>
    </Touchable>
  )
}

const { BORDER_RADIUS_LARGE, BORDER_RADIUS_SMALL, COLORS, FONT_FAMILIES, FONT_SIZES, PADDING_MEDIUM, PADDING_SMALL } =
  StyleConstants

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    marginHorizontal: PADDING_SMALL,
    marginBottom: PADDING_SMALL,
    padding: PADDING_MEDIUM,
    borderRadius: BORDER_RADIUS_LARGE,
    borderWidth: 1,
    borderColor: COLORS.LIGHT_GREY_2,
    backgroundColor: COLORS.WHITE,
  },
  pressed: { opacity: 0.8 },
  content: { flex: 1, gap: PADDING_SMALL },
  belowFlags: { marginTop: 12 },
  line: { flexDirection: 'row' },
  number: { minWidth: 24, fontFamily: FONT_FAMILIES.LARGE, fontSize: FONT_SIZES.LARGE, color: COLORS.DARK_GREY_2 },
  translations: { flex: 1, gap: PADDING_SMALL },
  definition: { paddingStart: PADDING_SMALL, borderStartWidth: 2 },
  flags: { position: 'absolute', top: 0, end: 16, flexDirection: 'row', gap: 2 },
  flag: {
    width: 30,
    height: 30,
    alignItems: 'center',
    justifyContent: 'center',
    borderBottomStartRadius: BORDER_RADIUS_SMALL,
    borderBottomEndRadius: BORDER_RADIUS_SMALL,
    backgroundColor: COLORS.LIGHT_GREY_2,
  },
})

import { StyleSheet, View } from 'react-native'
import { LanguageTables } from '#/core/LanguageTables'
import type { LocaleTable } from '#/core/seeds/SeedLocales'
import { isLayoutRightToLeft } from '#/platform/device'
import { Touchable } from '#/ui/buttons/Touchable'
import { FlagComponent } from '#/ui/courses/FlagComponent'
import { Icon } from '#/ui/pictures/Icon'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { firstTranslation, flagIn, type SearchedWord, shownTranslations } from '../senses'
import type { DictionarySense } from '../VerbaroService'
import { Definition } from './Definition'
import { useAddedCodes } from './useAddedCodes'

interface Props {
  item: DictionarySense
  /** Within its group, from 0. */
  index: number
  /** The languages whose translations are shown. */
  languageCodes: string[]
  allLocales: LocaleTable
  wordItem: SearchedWord
  userId: string
  senseClicked: (sense: DictionarySense) => void
}

/** One meaning of a word, with the flags of the personal courses that have it already. */
export function SenseListElement(props: Props) {
  const { item, index, languageCodes, allLocales, wordItem, userId, senseClicked } = props
  const codes = useAddedCodes(userId, item)
  const translated = shownTranslations(item, languageCodes)
  const hasDefinition = languageCodes.includes('en') || wordItem.language === 'ENGLISH'
  const definition = hasDefinition && !!item.definition && <Definition text={item.definition} />
  return (
    <Touchable onPress={() => senseClicked(item)} style={({ pressed }) => [styles.card, pressed && styles.pressed]}>
      <View style={[styles.content, codes.length > 0 && styles.belowFlags]}>
        <View style={styles.line}>
          <FixedText style={styles.number}>{index + 1}</FixedText>
          <View style={styles.entries}>
            {translated.map((name) => (
              <Translation key={name} sense={item} languageName={name} allLocales={allLocales} />
            ))}
            {translated.length === 0 && definition}
          </View>
        </View>
        {translated.length > 0 && definition}
      </View>
      <Icon
        name={isLayoutRightToLeft() ? 'ios-arrow-back' : 'ios-arrow-forward'}
        size={18}
        color={StyleConstants.COLORS.LIGHT_GREY_3}
      />
      <View style={styles.flags}>
        {codes.map((code) => (
          <View key={code} style={styles.flag}>
            <FlagComponent imgName={flagIn(allLocales, code)} width={14} height={10} />
          </View>
        ))}
      </View>
    </Touchable>
  )
}

interface TranslationProps {
  sense: DictionarySense
  languageName: string
  allLocales: LocaleTable
  isLink?: boolean
}

/** A translation beside its flag, and below it the machine that has made it. */
export function Translation({ sense, languageName, allLocales, isLink }: TranslationProps) {
  const machine = LanguageTables.SERVICE_DICT[sense.translationServices?.[languageName] ?? '']
  return (
    <View style={styles.translation}>
      <FlagComponent imgName={flagIn(allLocales, LanguageTables.ATOL[languageName])} width={20} height={15} />
      <View style={styles.texts}>
        <FixedText style={[styles.text, isLink && styles.link]}>{firstTranslation(sense, languageName)}</FixedText>
        {!!machine && <FixedText style={styles.machine}>{machine}</FixedText>}
      </View>
    </View>
  )
}

const { BORDER_RADIUS_SMALL, COLORS, FONT_FAMILIES, FONT_SIZES, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  card: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    marginHorizontal: PADDING_SMALL,
    marginBottom: PADDING_SMALL,
    padding: PADDING_MEDIUM,
    borderRadius: BORDER_RADIUS_SMALL,
    borderWidth: 1,
    borderColor: COLORS.LIGHT_GREY_2,
    backgroundColor: COLORS.WHITE,
  },
  pressed: { opacity: 0.8 },
  content: { flex: 1, gap: PADDING_SMALL },
  belowFlags: { marginTop: 12 },
  line: { flexDirection: 'row' },
  number: { minWidth: 24, fontFamily: FONT_FAMILIES.LARGE, fontSize: FONT_SIZES.LARGE, color: COLORS.DARK_GREY_2 },
  entries: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', columnGap: PADDING_MEDIUM, rowGap: PADDING_SMALL },
  translation: { flexShrink: 1, flexDirection: 'row', alignItems: 'flex-start', gap: PADDING_SMALL },
  texts: { flexShrink: 1, marginTop: -3 },
  text: { fontFamily: FONT_FAMILIES.NORMAL, fontSize: FONT_SIZES.LARGE, color: COLORS.DARK_GREY_3 },
  link: { textDecorationLine: 'underline' },
  machine: { fontFamily: FONT_FAMILIES.NORMAL, fontSize: FONT_SIZES.XSMALL, color: COLORS.DARK_GREY_1 },
  flags: { position: 'absolute', top: 0, end: PADDING_SMALL, flexDirection: 'row', gap: 2 },
  flag: {
    width: 30,
    height: 20,
    alignItems: 'center',
    justifyContent: 'center',
    borderBottomStartRadius: 6,
    borderBottomEndRadius: 6,
    backgroundColor: COLORS.LIGHT_GREY_2,
  },
})

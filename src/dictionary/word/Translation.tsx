import { StyleSheet, View } from 'react-native'
import { LanguageTables } from '#/core/LanguageTables'
import type { LocaleTable } from '#/core/seeds/SeedLocales'
import { FlagComponent } from '#/ui/courses/FlagComponent'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { untranslated } from '#/ui/untranslated'
import type { DictionarySense } from '../dictionaryRequests'
import { firstTranslation, flagIn } from '../senses'

interface Props {
  sense: DictionarySense
  languageName: string
  allLocales: LocaleTable
  isLink?: boolean
}

/** A translation beside its flag, and below it the machine that has made it. */
export function Translation({ sense, languageName, allLocales, isLink }: Props) {
  const machine = LanguageTables.SERVICE_DICT[sense.translationServices?.[languageName] ?? '']
  return (
    <View style={styles.translation}>
      <FlagComponent
        imgName={flagIn(allLocales, LanguageTables.ATOL[languageName])}
        width={20}
        height={15}
        style={styles.flag}
      />
      <View style={styles.texts}>
        <FixedText ref={untranslated} style={[styles.text, isLink && styles.link]}>
          {firstTranslation(sense, languageName)}
        </FixedText>
        {!!machine && <FixedText style={styles.machine}>{machine}</FixedText>}
      </View>
    </View>
  )
}

const { COLORS, FONT_FAMILIES, FONT_SIZES, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  translation: { flexShrink: 1, flexDirection: 'row', alignItems: 'flex-start', gap: PADDING_SMALL },
  /** In the middle of the text's first line. */
  flag: { marginTop: 3 },
  texts: { flexShrink: 1 },
  text: { fontFamily: FONT_FAMILIES.NORMAL, fontSize: FONT_SIZES.LARGE, color: COLORS.DARK_GREY_3 },
  link: { textDecorationLine: 'underline' },
  machine: { fontFamily: FONT_FAMILIES.NORMAL, fontSize: FONT_SIZES.XSMALL, color: COLORS.DARK_GREY_1 },
})

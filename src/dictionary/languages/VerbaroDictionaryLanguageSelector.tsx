import { StyleSheet, View } from 'react-native'
import type { LocaleTable } from '#/core/seeds/SeedLocales'
import { t } from '#/texts/texts'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { flagIn, interfaceCode } from '../senses'
import { FlagChip } from './FlagChip'
import { languageName } from './languageName'

interface Props {
  dictionaryLanguages: string[]
  allLocales: LocaleTable
  removeDictionaryLanguage: (code: string) => void
  setShowLanguageSelection: (isShown: boolean) => void
}

const MOST_CHIPS = 4

/** The languages in which the dictionary is searched. */
export function VerbaroDictionaryLanguageSelector(props: Props) {
  const { dictionaryLanguages, allLocales, removeDictionaryLanguage, setShowLanguageSelection } = props
  const own = interfaceCode()
  // A language that was chosen before it became the learner's own is still in the list.
  const others = dictionaryLanguages.filter((code) => code !== own)
  return (
    <View>
      <HeadingSmall text={t('TITLE_DICTIONARY_CHOOSE_LANGUAGE__TITLE_LANGUAGE_SELECTION')} />
      <RegularText text={t('TITLE_DICTIONARY_CHOOSE_LANGUAGE__DESC_TEXT')} style={styles.description} />
      <View style={styles.chips}>
        <FlagChip text={languageName(allLocales, own)} flagName={flagIn(allLocales, own)} />
        {others.map((code) => (
          <FlagChip
            key={code}
            text={languageName(allLocales, code)}
            flagName={flagIn(allLocales, code)}
            onClose={() => removeDictionaryLanguage(code)}
          />
        ))}
        {others.length + 1 < MOST_CHIPS && (
          <FlagChip
            text={t('INFO_DICTIONARY__ERROR_NO_LANG_FOUND_BUTTON_TEXT')}
            icon="plus-circle"
            onClick={() => setShowLanguageSelection(true)}
          />
        )}
      </View>
    </View>
  )
}

const { COLORS, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  description: { color: COLORS.DARK_GREY_1 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', margin: -PADDING_SMALL, marginTop: PADDING_SMALL },
})

import { ActivityIndicator, StyleSheet, View } from 'react-native'
import { LanguageTables } from '#/core/LanguageTables'
import type { LocaleTable } from '#/core/seeds/SeedLocales'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { RegularText } from '#/ui/texts/RegularText'
import type { DictionarySense } from '../dictionaryRequests'
import { Chip } from '../languages/Chip'
import { firstTranslation, interfaceCode, isUnderstood, type SearchedWord, shownTranslations } from '../senses'
import { Definition } from '../word/Definition'
import { Section } from '../word/SensePage'
import { Translation } from '../word/Translation'

const useIsRegistered = () => useStore((store) => !!store.user.getFirebaseId())

interface PracticeProps {
  item: DictionarySense
  wordItem: SearchedWord
  /** The languages in which the sense is trained. */
  codes: readonly string[]
  isLoading: boolean
  nameOf: (code: string) => string
  onRemove: (code: string) => void
}

/** In which of the learner's languages the sense is trained already, or why it can't be. */
export function Practice({ item, wordItem, codes, isLoading, nameOf, onRemove }: PracticeProps) {
  const colorPrimary = useStore((store) => store.colorPrimary)
  const isRegistered = useIsRegistered()
  const isOwnWord = wordItem.language === LanguageTables.LTOA[interfaceCode()]
  const isTooLittle = !isOwnWord && !isUnderstood(item)
  if (isTooLittle || !isRegistered)
    return (
      <Section title={t('BUTTON__VERBARO_ADD_TO_PRACTICE')}>
        <RegularText
          text={t(
            isTooLittle ? 'INFO__VERBARO_DICTIONARY_TO_FEW_INFORMATION' : 'INFO__VERBARO_DICTIONARY_NOT_REGISTERED',
          )}
        />
      </Section>
    )
  if (!isLoading && codes.length === 0) return null
  return (
    <Section title={t('TITLE_DICTIONARY__ALREADY_ADDED_FOR_THESE_LANGUAGES')}>
      {isLoading ? (
        <ActivityIndicator style={styles.busy} color={colorPrimary} />
      ) : (
        <View style={styles.chips}>
          {codes.map((code) => (
            <Chip key={code} text={nameOf(code)} language={code} onClose={onRemove} />
          ))}
        </View>
      )}
    </Section>
  )
}

interface TranslationsProps {
  item: DictionarySense
  wordItem: SearchedWord
  shownCodes: readonly string[]
  allLocales: LocaleTable
  onPress: (text: string, languageName: string) => void
}

/** The translations, each of which can be looked up itself. */
export function Translations({ item, wordItem, shownCodes, allLocales, onPress }: TranslationsProps) {
  if (Object.keys(item.translations ?? {}).length === 0) return null
  const names = shownTranslations(item, shownCodes).filter((name) => name !== wordItem.language)
  return (
    <Section title={t('INFO__VERBARO_TRANSLATIONS')}>
      {names.map((name) => (
        <Touchable
          key={name}
          role="link"
          onPress={() => onPress(firstTranslation(item, name), name)}
          style={({ pressed }) => [styles.translation, pressed && styles.pressed]}
        >
          <Translation sense={item} languageName={name} allLocales={allLocales} isLink />
        </Touchable>
      ))}
    </Section>
  )
}

export const EnglishExplanations = ({ item }: { item: DictionarySense }) => (
  <>
    {!!item.definition && (
      <Section title={t('INFO__VERBARO_DEFINITION')}>
        <Definition text={item.definition} />
      </Section>
    )}
    {!!item.examples?.length && (
      <Section title={t('INFO__VERBARO_EXAMPLES')}>
        {item.examples.map(({ text }) => (
          <Definition key={text} text={text} />
        ))}
      </Section>
    )}
  </>
)

/** For learners who tell the makers what is wrong. */
export function Report({ onPress }: { onPress: () => void }) {
  const isRegistered = useIsRegistered()
  const title = t('DESCRIPTION_SETTINGS__REPORT_DICTIONARY')
  return (
    <Section title={title}>
      {isRegistered ? (
        <View style={styles.chips}>
          <Chip text={title} icon="md-information-circle-outline" onClick={onPress} />
        </View>
      ) : (
        <RegularText text={t('INFO__VERBARO_DICTIONARY_NOT_REGISTERED')} />
      )}
    </Section>
  )
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap' },
  busy: { alignSelf: 'flex-start', height: 28 },
  translation: { minHeight: 32, justifyContent: 'center' },
  pressed: { opacity: 0.6 },
})

import { useEffect, useMemo, useState } from 'react'
import { ActivityIndicator, FlatList, StyleSheet, View } from 'react-native'
import { useSelector } from 'react-redux'
import type { GlossaryKey } from '#/core/glossaryKeys'
import { LanguageTables } from '#/core/LanguageTables'
import type { SpecialComponent } from '#/core/records/SponsorModel'
import type { AppState } from '#/core/state/stateContainer'
import { t } from '#/texts/texts'
import { FlagComponent } from '#/ui/courses/FlagComponent'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { RegularText } from '#/ui/texts/RegularText'
import { useLoaded } from '#/ui/useLoaded'
import { useLocaleTable } from '../languages/dictionaryLanguages'
import { languageName } from '../languages/languageName'
import { NoConnection } from '../search/Notice'
import { flagIn } from '../senses'
import { type GlossaryEntry, GlossaryRegistry } from './GlossaryRegistry'
import { findTerms, languagesOf, pairsOf } from './terms'

/** Debounce while the user types, in ms. */
const PAUSE = 100

/** The terms of a partner's trade, in the learner's language and in that of the active course. */
export function BusinessGlossary({ glossary, filter }: { glossary: SpecialComponent; filter: string }) {
  const allLocales = useLocaleTable()
  const motherLanguage = useSelector((state: AppState) => state.user.user?.getLocale() ?? '')
  const courseLanguage = useSelector((state: AppState) => {
    const language = state.userCourses.activeUserCourse?.targetLanguage?.getLanguage()
    return LanguageTables.LLONGTOL[language ?? ''] ?? ''
  })
  const { value: terms, failure } = useLoaded(
    (): Promise<readonly GlossaryEntry[]> => GlossaryRegistry[glossary.actionKey as GlossaryKey].jsonfile(),
    [glossary],
  )
  const [text, setText] = useState(filter)

  useEffect(() => {
    if (!filter) return setText('')
    const timer = setTimeout(() => setText(filter), PAUSE)
    return () => clearTimeout(timer)
  }, [filter])

  const languages = useMemo(() => languagesOf(terms ?? []), [terms])
  const pairs = useMemo(
    () => pairsOf(terms ?? [], motherLanguage, courseLanguage),
    [terms, motherLanguage, courseLanguage],
  )
  const data = useMemo(() => findTerms(pairs, text), [pairs, text])

  if (failure) return <NoConnection />
  if (!terms)
    return (
      <View style={styles.notice}>
        <ActivityIndicator size="large" color={COLORS.LIGHT_GREY_3} />
      </View>
    )
  if (!languages.includes(motherLanguage) || !languages.includes(courseLanguage)) {
    const names = languages.map((code) => languageName(allLocales, code)).join(', ')
    return (
      <View style={styles.paragraph}>
        <RegularText text={`${t('INFO__GLOSSARY_NOT_AVAILABLE_IN_CURRENT_LANGUAGES').trimEnd()} ${names}.`} />
      </View>
    )
  }
  return (
    <FlatList
      data={data}
      keyExtractor={(_, index) => String(index)}
      keyboardShouldPersistTaps="handled"
      style={styles.list}
      initialNumToRender={14}
      ListEmptyComponent={<RegularText center text={t('MESSAGE_WEBDICTIONARY__NO_RESULTS')} style={styles.none} />}
      renderItem={({ item }) => (
        <View style={styles.row}>
          <Term flag={flagIn(allLocales, motherLanguage)} text={item.motherLanguageWord} />
          <Term flag={flagIn(allLocales, courseLanguage)} text={item.courseLanguageWord} isTranslation />
        </View>
      )}
    />
  )
}

const Term = ({ flag, text, isTranslation }: { flag: string; text: string; isTranslation?: boolean }) => (
  <View style={[styles.term, isTranslation && styles.translation]}>
    <FlagComponent imgName={flag} width={24} height={18} />
    <FixedText style={[styles.text, isTranslation && styles.translationText]}>{text}</FixedText>
  </View>
)

const { COLORS, FONT_FAMILIES, FONT_SIZES, PADDING_LARGE, PADDING_SMALL, WINDOW_WIDTH } = StyleConstants

const styles = StyleSheet.create({
  notice: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: COLORS.WHITE },
  paragraph: { flex: 1, padding: PADDING_LARGE, backgroundColor: COLORS.WHITE },
  list: { flex: 1, backgroundColor: COLORS.WHITE },
  none: { alignSelf: 'center', marginTop: 100 },
  row: {
    minHeight: 50,
    alignItems: 'flex-start',
    justifyContent: 'center',
    gap: 4,
    paddingStart: PADDING_LARGE,
    paddingVertical: PADDING_SMALL,
    borderBottomWidth: 1,
    borderBottomColor: COLORS.LIGHT_GREY_2,
  },
  term: { flexDirection: 'row', alignItems: 'center', gap: PADDING_SMALL },
  translation: { flexDirection: 'row-reverse' },
  text: {
    maxWidth: WINDOW_WIDTH - 72,
    fontFamily: FONT_FAMILIES.NORMAL,
    fontSize: FONT_SIZES.LARGE,
    color: COLORS.DARK_GREY_3,
  },
  translationText: { color: COLORS.DARK_GREY_2 },
})

import { type ReactNode, useEffect, useState } from 'react'
import { ActivityIndicator, Animated, ScrollView, StyleSheet, View } from 'react-native'
import { LanguageTables } from '#/core/LanguageTables'
import { SharedStorageService } from '#/core/SharedStorageService'
import type { LocaleTable } from '#/core/seeds/SeedLocales'
import { getCurrentLocale, t } from '#/texts/texts'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { RegularText } from '#/ui/texts/RegularText'
import type { DictionarySearchHit, DictionarySense } from '../dictionaryRequests'
import { codesBeside, courseLanguages, interfaceCode, isUnderstood, shownTranslations } from '../senses'
import { Definition } from '../word/Definition'
import { DictionaryName } from '../word/DictionaryName'
import { Translation } from '../word/SenseListElement'
import { HEADER_ROOM, WordPage } from '../word/WordPage'
import { BottomSheet } from './BottomSheet'
import { ExtensionChip } from './ExtensionChip'
import type { ExtensionStore } from './ExtensionStore'
import { usePractice } from './usePractice'

interface Props {
  store: ExtensionStore
  item: DictionarySense
  wordItem: DictionarySearchHit
  flag: string
  languageCodes: string[]
  allLocales: LocaleTable
  wikipediaUrl: string
  back: () => void
  close: () => void
}

/** One meaning of a word, to be read and put into practice. */
export function VerbaroSenseDetails(props: Props) {
  const { store, item, wordItem, flag, languageCodes, allLocales, wikipediaUrl, back, close } = props
  const { word, language } = wordItem
  const { colorPrimary } = store
  const [scrollY] = useState(() => new Animated.Value(0))
  /** Sponsors can switch the practice off. */
  const [dict, setDict] = useState<string | null>('active')
  useEffect(() => {
    new SharedStorageService().getSponsorDict().then(setDict, (error) => console.warn(error))
  }, [])

  const shownCodes = language === 'ENGLISH' ? languageCodes : codesBeside(languageCodes, language)
  const usedTranslations = courseLanguages(item, wordItem, shownCodes)
  const practice = usePractice({ store, item, wordItem, wikipediaUrl, usedTranslations })

  function nameOf(code = '') {
    const names = store.localesTranslations[code]
    return names?.[getCurrentLocale()] || names?.default || ''
  }

  function renderAddToPractice() {
    const isOwnWord = language === LanguageTables.LTOA[interfaceCode()]
    if (!isOwnWord && !isUnderstood(item))
      return <RegularText text={t('INFO__VERBARO_DICTIONARY_TO_FEW_INFORMATION')} />
    if (!store.user.getFirebaseId()) return <RegularText text={t('INFO__VERBARO_DICTIONARY_NOT_REGISTERED')} />
    if (practice.loadingInDict) return <ActivityIndicator style={styles.busy} color={colorPrimary} />
    return (
      <>
        <View style={styles.chips}>
          {practice.inDict.map((code) => (
            <ExtensionChip key={code} text={nameOf(code)} language={code} onClose={practice.removeFromDictionary} />
          ))}
          {practice.canAdd && (
            <ExtensionChip text={t('BUTTON__VERBARO_ADD_TO_PRACTICE')} icon="md-add" onClick={practice.addToPractice} />
          )}
        </View>
        {practice.error && <RegularText text={t(practice.error)} style={styles.error} />}
      </>
    )
  }

  const section = (title: string, children: ReactNode) => (
    <View style={styles.section}>
      <FixedText role="heading" style={[styles.title, { color: colorPrimary }]}>
        {title}
      </FixedText>
      {children}
    </View>
  )

  const readsEnglish = languageCodes.includes('en')
  const translated = shownTranslations(item, shownCodes).filter((name) => name !== language)
  const variants = (item.variants ?? []).map((variant) => variant.word).filter(Boolean)
  const { buttons = [] } = practice
  return (
    <>
      <WordPage
        word={word}
        flag={flag}
        details={variants.join(', ')}
        scrollY={scrollY}
        colorPrimary={colorPrimary}
        back={back}
        close={close}
      >
        <ScrollView
          contentContainerStyle={styles.content}
          scrollEventThrottle={30}
          onScroll={Animated.event([{ nativeEvent: { contentOffset: { y: scrollY } } }], { useNativeDriver: false })}
        >
          {dict !== 'inactive' && section(t('BUTTON__VERBARO_ADD_TO_PRACTICE'), renderAddToPractice())}
          {Object.keys(item.translations ?? {}).length > 0 &&
            section(
              t('INFO__VERBARO_TRANSLATIONS'),
              translated.map((name) => (
                <Translation key={name} sense={item} languageName={name} allLocales={allLocales} />
              )),
            )}
          {!!item.definition &&
            readsEnglish &&
            section(
              t('INFO__VERBARO_DEFINITION'),
              <View style={[styles.definition, { borderStartColor: colorPrimary }]}>
                <Definition text={item.definition} />
              </View>,
            )}
          {readsEnglish &&
            !!item.examples?.length &&
            section(
              t('INFO__VERBARO_EXAMPLES'),
              item.examples.map(({ text }) => (
                <View key={text} style={styles.example}>
                  <Definition text={text} />
                </View>
              )),
            )}
          {!!item.dictionary &&
            section(t('INFO__VERBARO_DICTIONARY'), <DictionaryName id={item.dictionary} colorPrimary={colorPrimary} />)}
        </ScrollView>
      </WordPage>
      {buttons.length > 0 && (
        <BottomSheet
          title={t('INFO__VERBARO_DICTIONARY_CHOOSE_DICTIONARY_TO_ADD')}
          rows={[
            ...buttons.map((name) => ({
              text: nameOf(LanguageTables.ATOL[name]),
              onPress: () => practice.save([name]),
            })),
            { text: t('INFO__VERBARO_DICTIONARY_ALL_COURSES'), onPress: () => practice.save(buttons) },
          ]}
          onGone={practice.hideButtons}
          onCancel={practice.cancel}
        />
      )}
    </>
  )
}

const { COLORS, FONT_FAMILIES, FONT_SIZES, PADDING_LARGE, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  content: { gap: PADDING_LARGE, padding: PADDING_MEDIUM, paddingTop: HEADER_ROOM + PADDING_SMALL },
  section: { gap: PADDING_SMALL },
  title: { fontFamily: FONT_FAMILIES.LARGE, fontSize: FONT_SIZES.NORMAL },
  chips: { flexDirection: 'row', flexWrap: 'wrap' },
  busy: { alignSelf: 'flex-start', height: 28 },
  error: { color: COLORS.WRONG_ANSWER_RED },
  definition: { paddingStart: PADDING_SMALL, borderStartWidth: 2 },
  example: { padding: PADDING_SMALL, borderRadius: 8, backgroundColor: COLORS.LIGHT_GREY_2 },
})

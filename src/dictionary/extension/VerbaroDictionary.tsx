import { useEffect, useRef, useState } from 'react'
import { ActivityIndicator, FlatList, Image, Keyboard, StyleSheet, View } from 'react-native'
import { LanguageTables } from '#/core/LanguageTables'
import { SharedStorageService } from '#/core/SharedStorageService'
import { SeedLocales as allLocales } from '#/core/seeds/SeedLocales'
import { t } from '#/texts/texts'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { StyleConstants } from '#/ui/StyleConstants'
import { RegularText } from '#/ui/texts/RegularText'
import type { DictionarySearchHit, DictionarySense } from '../dictionaryRequests'
import { storeDictionaryLanguages } from '../languages/storeDictionaryLanguages'
import { searchCodes } from '../senses'
import type { ExtensionStore } from './ExtensionStore'
import { Header } from './Header'
import { ListElement } from './ListElement'
import { VerbaroDetails } from './VerbaroDetails'
import { VerbaroDictionaryLanguageSelector } from './VerbaroDictionaryLanguageSelector'
import { VerbaroSenseDetails } from './VerbaroSenseDetails'
import { VerbaroService } from './VerbaroService'
import { ViewWithTitle } from './ViewWithTitle'

type Step = 'DICTIONARY' | 'DETAILS' | 'SENSEDETAILS' | 'LANGUAGE_SELECTION'

/** Somebody who types on is not interrupted. */
const PAUSE = 300
const SHORTEST = 2

const flagOf = ({ language }: DictionarySearchHit) => allLocales[LanguageTables.ATOL[language] ?? '']?.image ?? ''

interface Props {
  store: ExtensionStore
  /** Ends the extension. */
  close: () => void
}

/** The dictionary for a text from another app, which is searched at once. */
export function VerbaroDictionary({ store, close }: Props) {
  const { colorPrimary, searchString } = store
  const [step, setStep] = useState<Step>('DICTIONARY')
  const [filter, setFilter] = useState(searchString)
  const [data, setData] = useState<DictionarySearchHit[]>([])
  const [loading, setLoading] = useState(!!searchString)
  const [noInternet, setNoInternet] = useState(false)
  const [dictionaryLanguages, setDictionaryLanguages] = useState<string[]>([])
  const [word, setWord] = useState<{ wordItem: DictionarySearchHit; flag: string }>()
  const [item, setItem] = useState<DictionarySense>()
  const [wikipediaUrl, setWikipediaUrl] = useState('')

  // The client of the service adds to this very list. It is made anew with each change of the chosen languages.
  const languageCodes = useRef(searchCodes([]))
  const sponsorDictionaries = useRef<string[]>([])
  const loaded = useRef<Promise<void>>(undefined)
  const searchText = useRef(searchString)
  const timeout = useRef<ReturnType<typeof setTimeout>>(undefined)

  function setLanguageCodes(languages: string[]) {
    languageCodes.current = searchCodes(languages)
    setDictionaryLanguages(languages)
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: once
  useEffect(() => {
    store.unsetShortClickUsed()
    async function load() {
      const shared = new SharedStorageService()
      sponsorDictionaries.current = await shared.getSponsorDictionaries()
      setLanguageCodes(await shared.getDictionaryLanguages())
    }
    loaded.current = load().catch((error) => console.warn(error))
    if (searchString) void searchWords(searchString)
    return () => clearTimeout(timeout.current)
  }, [])

  async function searchWords(text: string) {
    await loaded.current
    let hits: DictionarySearchHit[] = []
    let hasFailed = false
    try {
      hits = await new VerbaroService(store.logger).search(text, languageCodes.current, sponsorDictionaries.current)
    } catch {
      hasFailed = true
    }
    if (text !== searchText.current) return
    setNoInternet(hasFailed)
    setData(hits)
    setLoading(false)
    if (text === searchString && hits.length === 1) wordClicked(hits[0], flagOf(hits[0]))
  }

  function textChanged(text: string) {
    setFilter(text)
    setNoInternet(false)
    clearTimeout(timeout.current)
    searchText.current = text
    const isSearched = text.length >= SHORTEST
    setLoading(isSearched)
    if (isSearched) timeout.current = setTimeout(() => void searchWords(text), PAUSE)
    else setData([])
  }

  function wordClicked(wordItem: DictionarySearchHit, flag: string) {
    Keyboard.dismiss()
    setWord({ wordItem, flag })
    // Whoever is choosing languages isn't interrupted: a new search follows.
    setStep((current) => (current === 'DICTIONARY' ? 'DETAILS' : current))
  }

  function changeLanguages(languages: string[]) {
    setLanguageCodes(languages)
    storeDictionaryLanguages(languages).catch((error) => {
      console.warn(error)
      setLanguageCodes(dictionaryLanguages)
    })
  }

  if (step === 'DETAILS' && word)
    return (
      <VerbaroDetails
        {...word}
        store={store}
        allLocales={allLocales}
        languageCodes={languageCodes.current}
        sponsorDictionaries={sponsorDictionaries.current}
        senseClicked={(sense) => {
          setItem(sense)
          setStep('SENSEDETAILS')
        }}
        wikipediaLinkChanged={setWikipediaUrl}
        back={() => setStep('DICTIONARY')}
        close={close}
      />
    )
  if (step === 'SENSEDETAILS' && word && item)
    return (
      <VerbaroSenseDetails
        {...word}
        store={store}
        item={item}
        allLocales={allLocales}
        languageCodes={languageCodes.current}
        wikipediaUrl={wikipediaUrl}
        back={() => setStep('DETAILS')}
        close={close}
      />
    )
  if (step === 'LANGUAGE_SELECTION') {
    const searched = searchCodes(dictionaryLanguages)
    return (
      <VerbaroDictionaryLanguageSelector
        store={store}
        dictionaryLanguages={dictionaryLanguages}
        choosableLanguages={LanguageTables.VERBARO_AVAILABLE_LANGUAGES.filter((code) => !searched.includes(code))}
        allLocales={allLocales}
        addDictionaryLanguage={(code) => changeLanguages([...dictionaryLanguages, code])}
        removeDictionaryLanguage={(code) => changeLanguages(dictionaryLanguages.filter((each) => each !== code))}
        back={() => {
          setStep('DICTIONARY')
          textChanged(searchText.current)
        }}
      />
    )
  }

  function renderDictionary() {
    if (noInternet)
      return (
        <View style={styles.notice}>
          <Image source={require('../../../assets/img/no-connection.png')} style={styles.noConnection} />
          <RegularText center text={t('MESSAGE__NO_CONNECTION')} />
        </View>
      )
    if (loading)
      return (
        <View style={styles.notice}>
          <ActivityIndicator size="large" color={StyleConstants.COLORS.LIGHT_GREY_3} />
        </View>
      )
    if (data.length > 0)
      return (
        <FlatList
          data={data}
          keyExtractor={({ word: text, language }, index) => `entry${index}${language}${text}`}
          keyboardShouldPersistTaps="handled"
          renderItem={({ item: wordItem }) => (
            <ListElement
              wordItem={wordItem}
              flag={flagOf(wordItem)}
              userId={store.user.getFirebaseId()}
              allLocales={allLocales}
              wordClicked={wordClicked}
            />
          )}
        />
      )
    if (filter.length < SHORTEST)
      return (
        <View style={styles.notice}>
          <RegularText center text={t('INFO__VERBARO_DICTIONARY_START', { minChars: SHORTEST })} />
        </View>
      )
    return (
      <View style={styles.notice}>
        <RegularText center text={t('INFO_DICTIONARY__ERROR_NO_LANG_FOUND')} />
        <ButtonSecondary
          text={t('INFO_DICTIONARY__ERROR_NO_LANG_FOUND_BUTTON_TEXT')}
          colorPrimary={colorPrimary}
          buttonPressed={() => setStep('LANGUAGE_SELECTION')}
        />
      </View>
    )
  }

  return (
    <ViewWithTitle
      title={t('BUTTON_TITLE__DICTIONARY')}
      colorPrimary={colorPrimary}
      onBack={close}
      rightButtonName="globe"
      onRightButtonClicked={() => setStep('LANGUAGE_SELECTION')}
    >
      <Header filter={filter} textChanged={textChanged} />
      {renderDictionary()}
    </ViewWithTitle>
  )
}

const { PADDING_LARGE } = StyleConstants

const styles = StyleSheet.create({
  notice: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: PADDING_LARGE, padding: PADDING_LARGE },
  noConnection: { width: 78, height: 60 },
})

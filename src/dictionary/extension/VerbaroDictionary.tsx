import { useEffectEvent, useLayoutEffect, useState } from 'react'
import { Keyboard } from 'react-native'
import { LanguageTables } from '#/core/LanguageTables'
import { SharedStorageService } from '#/core/SharedStorageService'
import { SeedLocales as allLocales } from '#/core/seeds/SeedLocales'
import { t } from '#/texts/texts'
import { RegularText } from '#/ui/texts/RegularText'
import type { DictionarySearchHit, DictionarySense } from '../dictionaryRequests'
import { useSearchLanguages } from '../languages/useSearchLanguages'
import { NoConnection, Notice } from '../search/Notice'
import { SearchResults } from '../search/SearchResults'
import { SHORTEST, useWordSearch } from '../search/useWordSearch'
import { courseCodes, flagOf, searchCodes } from '../senses'
import type { ExtensionStore } from './ExtensionStore'
import { Header } from './Header'
import { ListElement } from './ListElement'
import { VerbaroDetails } from './VerbaroDetails'
import { VerbaroDictionaryLanguageSelector } from './VerbaroDictionaryLanguageSelector'
import { VerbaroSenseDetails } from './VerbaroSenseDetails'
import { VerbaroService } from './VerbaroService'
import { ViewWithTitle } from './ViewWithTitle'

type Step = 'DICTIONARY' | 'DETAILS' | 'SENSEDETAILS' | 'LANGUAGE_SELECTION'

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
  const [word, setWord] = useState<{ wordItem: DictionarySearchHit; flag: string }>()
  const [item, setItem] = useState<DictionarySense>()
  const [wikipediaUrl, setWikipediaUrl] = useState('')
  const languages = useSearchLanguages(() => new SharedStorageService().getDictionaryLanguages(), console.warn)
  const { dictionaryLanguages, languageCodes, sponsorDictionaries } = languages

  const { data, loading, hasFailed, searchNow, textChanged } = useWordSearch(
    async (text) => {
      const { languageCodes, sponsorDictionaries } = await languages.whenLoaded()
      return new VerbaroService(store.logger).search(text, languageCodes, sponsorDictionaries)
    },
    (text, hits) => {
      if (text === searchString && hits.length === 1) wordClicked(hits[0], flagOf(allLocales, hits[0]))
    },
  )

  const begin = useEffectEvent(() => {
    store.unsetShortClickUsed()
    languages.load()
    if (searchString) void searchNow(searchString)
  })
  // Before the page is seen: it would show for a moment that nothing was found.
  useLayoutEffect(() => begin(), [])

  function wordClicked(wordItem: DictionarySearchHit, flag: string) {
    Keyboard.dismiss()
    setWord({ wordItem, flag })
    // Don't interrupt the choice of languages: a new search follows.
    setStep((current) => (current === 'DICTIONARY' ? 'DETAILS' : current))
  }

  if (step === 'DETAILS' && word)
    return (
      <VerbaroDetails
        {...word}
        store={store}
        allLocales={allLocales}
        languageCodes={languageCodes}
        sponsorDictionaries={sponsorDictionaries}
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
        languageCodes={courseCodes(dictionaryLanguages)}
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
        addDictionaryLanguage={(code) => languages.change([...dictionaryLanguages, code])}
        removeDictionaryLanguage={(code) => languages.change(dictionaryLanguages.filter((each) => each !== code))}
        back={() => {
          setStep('DICTIONARY')
          textChanged(filter)
        }}
      />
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
      <Header
        filter={filter}
        textChanged={(text) => {
          setFilter(text)
          textChanged(text)
        }}
      />
      {hasFailed ? (
        <NoConnection />
      ) : (
        <SearchResults
          filter={filter}
          data={data}
          loading={loading}
          start={
            <Notice>
              <RegularText center text={t('INFO__VERBARO_DICTIONARY_START', { minChars: SHORTEST })} />
            </Notice>
          }
          nothingFoundPressed={() => setStep('LANGUAGE_SELECTION')}
          colorPrimary={colorPrimary}
          userId={store.user.getFirebaseId()}
          allLocales={allLocales}
          wordClicked={wordClicked}
          ListElement={ListElement}
        />
      )}
    </ViewWithTitle>
  )
}

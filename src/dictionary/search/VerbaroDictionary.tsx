/*
 * Runs the dictionary tab as a small set of pages in one component, with the stage saying which is
 * drawn. The host owns the text: a change of filter comes in as a prop, goes to the word search,
 * and its hits come back to the list. A tapped hit opens the page of the word, a tapped sense the
 * page of that sense, and a tapped translation leads round to the page of another word. Each
 * change of page goes through setStage, which also numbers it, so that slow answers can tell
 * whether the learner has moved on.
 */
import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { Keyboard, Pressable, StyleSheet, View } from 'react-native'
import { SendinBlueService } from '#/backend/SendinBlueService'
import { AppConfig } from '#/core/AppConfig'
import { LanguageTables } from '#/core/LanguageTables'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { Header } from '#/ui/layout/Header'
import { StyleConstants } from '#/ui/StyleConstants'
import { useNewView } from '#/ui/secondTap'
import { useBackKey } from '#/ui/useBackKey'
import { DictionaryAddLanguage } from '../languages/DictionaryAddLanguage'
import { selectableLanguages, useLocaleTable } from '../languages/dictionaryLanguages'
import { useFilterLearnt } from '../sense/useFilterLearnt'
import { VerbaroSenseDetails } from '../sense/VerbaroSenseDetails'
import { courseCodes, flagOf, searchCodes } from '../senses'
import { type DictionarySearchHit, type DictionarySense, VerbaroService } from '../VerbaroService'
import { VerbaroDetails } from '../word/VerbaroDetails'
import { CustomTabBar } from './CustomTabBar'
import { ListElement } from './ListElement'
import { NoConnection } from './Notice'
import { SearchResults } from './SearchResults'
import { StartPage } from './StartPage'
import { useDictionaryLanguages } from './useDictionaryLanguages'
import { useWordSearch } from './useWordSearch'

interface Props {
  filter: string
  /** The text comes from the learner and is to be searched. */
  initiateSearch: boolean
  setFilterString: (filter: string, initiateSearch?: boolean) => void
  /** The pages of a word need the whole tab. */
  enableDictDetailsView: (isEnabled: boolean) => void
}

/**
 * The way back leads from SENSEDETAILS to DETAILS, and from the others to DICTIONARY.
 */
type Stage = 'DICTIONARY' | 'DETAILS' | 'SENSEDETAILS' | 'EXPLANATION_ADD_WORDS'

/** The dictionary: found words, one word's meanings, and the page of one meaning. */
export function VerbaroDictionary({ filter, initiateSearch, setFilterString, enableDictDetailsView }: Props) {
  // The whole store is for calls made later, such as logging; the values read with a selector are
  // those that the drawing depends on.
  const store = useStore()
  const colorPrimary = useStore((current) => current.colorPrimary)
  const isConnected = useStore((current) => current.isConnected)
  const userId = useStore((current) => current.user.getFirebaseId())
  const allLocales = useLocaleTable()
  const filterLearnt = useFilterLearnt()
  const languages = useDictionaryLanguages()
  const { dictionaryLanguages, languageCodes, sponsorDictionaries } = languages

  const [stage, showStage] = useState<Stage>('DICTIONARY')
  useNewView(stage)
  // Kept when the learner goes back, so the pages below test the stage as well as the word.
  const [word, setWord] = useState<{ wordItem: DictionarySearchHit; flag: string }>()
  const [item, setItem] = useState<DictionarySense>()
  // Reported by the page of the word and handed to the page of the sense, which replaces it on the
  // screen.
  const [wikipediaUrl, setWikipediaUrl] = useState('')
  const [showLanguageSelection, setShowLanguageSelection] = useState(false)
  // A ref, as changing it needs no new render. It lasts as long as this component is mounted.
  const hasToldMailList = useRef(false)
  /** Counts the pages, so that an answer knows whether its page is still there. */
  const visit = useRef(0)

  // Pages must be changed here and not with showStage, or the host would keep the wrong layout and
  // late answers would take the new page for their own.
  function setStage(next: Stage) {
    visit.current++
    enableDictDetailsView(next !== 'DICTIONARY')
    showStage(next)
  }

  function search(text: string, codes: string[], dictionaries: string[]) {
    // Reports use of the dictionary once, at the first search, and only for a user who has
    // accepted the opt-in.
    if (!hasToldMailList.current && AppConfig.ENABLE_SENDINBLUE && store.user.getAcceptedOptInInfo()) {
      // Set before the call, so that searches made while it runs don't send it again.
      hasToldMailList.current = true
      void new SendinBlueService(store).updateLastDictionaryUsed()
    }
    return new VerbaroService(store.logger).search(text, codes, dictionaries)
  }

  // Waits for the stored languages, since the learner can type before they are read. The inner
  // names deliberately hide the outer ones, which belong to the render and may still lack those
  // languages.
  const { data, loading, hasFailed, textChanged, show } = useWordSearch(async (text) => {
    const { languageCodes, sponsorDictionaries } = await languages.whenLoaded()
    return search(text, languageCodes, sponsorDictionaries)
  })

  // Sees the present filter and textChanged without being a dependency, so the effect below runs
  // for a new text and not for each new function.
  const searchFilter = useEffectEvent(() => textChanged(filter))
  // Begins with the first text, so that mounting starts no search.
  const previous = useRef(filter)
  // Before the next paint, which would show for a moment that nothing was found.
  useLayoutEffect(() => {
    // The effect also runs when only initiateSearch has changed. The text is then the same and
    // isn't searched again.
    if (filter === previous.current) return
    // Noted even when no search follows, so a text set by the program isn't searched later merely
    // because initiateSearch turns true.
    previous.current = filter
    if (initiateSearch) searchFilter()
  }, [filter, initiateSearch])

  function wordClicked(wordItem: DictionarySearchHit, flag: string) {
    Keyboard.dismiss()
    setWord({ wordItem, flag })
    setStage('DETAILS')
  }

  const goBack = () => setStage(stage === 'SENSEDETAILS' ? 'DETAILS' : 'DICTIONARY')
  // The first page gives no handler of its own, because there is no earlier page to return to
  // here.
  useBackKey(stage === 'DICTIONARY' ? undefined : goBack)

  function goBackToStart() {
    // Asks for the empty text to be treated as a search, so that it reaches textChanged and
    // doesn't leave the word search at the old text.
    setFilterString('', true)
    setStage('DICTIONARY')
  }

  /** Opens a translation as a word of its own, if the dictionary has it. */
  async function translationClicked(text: string, languageName: string) {
    // Remembers the page that was tapped. If this is visit 5 and the learner goes back during the
    // search, setStage makes it 6, and the answer is dropped.
    const current = visit.current
    // Undefined for a name that the table doesn't have; the search in that one language is then
    // skipped.
    const code = LanguageTables.ATOL[languageName]
    // A failure counts as no hits, so the learner stays on the page without an error message.
    const find = (codes: string[]) => search(text, codes, sponsorDictionaries).catch(() => [])
    let hits = code ? await find([code]) : []
    // The translation's own language comes first. The learner's languages are tried only if it
    // gave nothing and the page is still there.
    if (hits.length === 0 && current === visit.current) hits = await find(languageCodes)
    // Checked again, because the learner may have left during the second search.
    if (hits.length === 0 || current !== visit.current) return
    // Leaves out initiateSearch: the hits are known already and are handed over by show, so the
    // text needs no search of its own.
    setFilterString(text)
    show(text, hits)
    // The first hit is opened. It is there, as an empty list has returned above.
    wordClicked(hits[0], flagOf(allLocales, hits[0]))
  }

  // The visit number as key gives each visit a newly mounted page, with no state left from an
  // earlier word.
  if (stage === 'DETAILS' && word)
    return (
      <VerbaroDetails
        {...word}
        key={visit.current}
        allLocales={allLocales}
        languageCodes={languageCodes}
        sponsorDictionaries={sponsorDictionaries}
        senseClicked={(sense) => {
          // Both changes are made in one event, so React draws the page of the sense with its item
          // already set.
          setItem(sense)
          setStage('SENSEDETAILS')
        }}
        wikipediaLinkChanged={setWikipediaUrl}
        back={goBack}
        close={goBackToStart}
      />
    )
  if (stage === 'SENSEDETAILS' && word && item)
    return (
      <VerbaroSenseDetails
        {...word}
        item={item}
        allLocales={allLocales}
        languageCodes={courseCodes(dictionaryLanguages)}
        wikipediaUrl={wikipediaUrl}
        translationClicked={(text, languageName) => void translationClicked(text, languageName)}
        back={goBack}
        close={goBackToStart}
      />
    )
  if (stage === 'EXPLANATION_ADD_WORDS')
    return (
      <View style={styles.screen}>
        <Header
          title={t('DICTIONARY_EXPLANATION__ADD_WORDS_TO_PRACTISE')}
          onBack={goBack}
          sponsorRight={store.sponsor}
          colorPrimary={colorPrimary}
        />
        <CustomTabBar />
      </View>
    )

  // A failed search shows the same notice as a missing connection. Until the languages are read,
  // start is false and draws nothing, so the page doesn't appear with an empty selection first.
  // The language selection stands outside this choice and can lie over either.
  return (
    <View style={styles.screen}>
      {isConnected && !hasFailed ? (
        <SearchResults
          filter={filter}
          data={data}
          loading={loading}
          start={
            languages.isLoaded && (
              <StartPage
                dictionaryLanguages={dictionaryLanguages}
                allLocales={allLocales}
                removeDictionaryLanguage={languages.removeDictionaryLanguage}
                setShowLanguageSelection={setShowLanguageSelection}
                showExplanation={() => setStage('EXPLANATION_ADD_WORDS')}
              />
            )
          }
          nothingFoundPressed={() => setFilterString('')}
          colorPrimary={colorPrimary}
          userId={userId}
          allLocales={allLocales}
          filterLearnt={filterLearnt}
          wordClicked={wordClicked}
          ListElement={ListElement}
        />
      ) : (
        <Pressable onPress={Keyboard.dismiss} style={styles.screen}>
          <NoConnection />
        </Pressable>
      )}
      {showLanguageSelection && (
        <DictionaryAddLanguage
          languages={selectableLanguages(allLocales, searchCodes(dictionaryLanguages), dictionaryLanguages)}
          color={colorPrimary}
          onAddLanguagesClicked={languages.addDictionaryLanguages}
          onCancelClicked={() => setShowLanguageSelection(false)}
        />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: StyleConstants.COLORS.LIGHT_GREY_1 },
})

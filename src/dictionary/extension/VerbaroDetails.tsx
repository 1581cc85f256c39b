import { useEffect, useState } from 'react'
import { Animated } from 'react-native'
import type { LocaleTable } from '#/core/seeds/SeedLocales'
import type { DictionarySearchHit, DictionarySense } from '../dictionaryRequests'
import { codesBeside, joinPoses, type SenseGroup } from '../senses'
import { SenseList } from '../word/SenseList'
import { WordPage } from '../word/WordPage'
import type { ExtensionStore } from './ExtensionStore'
import { groupSenses } from './groupSenses'
import { SectionHeader } from './SectionHeader'
import { SenseListElement } from './SenseListElement'
import { VerbaroService } from './VerbaroService'

interface Props {
  store: ExtensionStore
  wordItem: DictionarySearchHit
  flag: string
  allLocales: LocaleTable
  languageCodes: string[]
  sponsorDictionaries: string[]
  senseClicked: (sense: DictionarySense) => void
  /** Whoever saves a sense keeps the link to the word's article. */
  wikipediaLinkChanged: (link: string) => void
  back: () => void
  close: () => void
}

/** A word with all its meanings. If it has only one, that one opens by itself, once. */
export function VerbaroDetails(props: Props) {
  const { store, wordItem, flag, allLocales, languageCodes, sponsorDictionaries, senseClicked, back, close } = props
  const { wikipediaLinkChanged } = props
  const { word, language, poses } = wordItem
  const [scrollY] = useState(() => new Animated.Value(0))
  const [groups, setGroups] = useState<SenseGroup[]>()
  const shownCodes = codesBeside(languageCodes, language)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the page is made anew for each word
  useEffect(() => {
    let isShown = true
    async function load() {
      const service = new VerbaroService(store.logger)
      const { senses = [], wikipediaUrl } = await service.senses(
        word,
        language,
        languageCodes,
        poses ?? [],
        sponsorDictionaries,
      )
      if (!isShown) return
      setGroups(groupSenses(senses, shownCodes))
      wikipediaLinkChanged(wikipediaUrl || '')
      if (senses.length !== 1 || store.shortClickUsed) return
      senseClicked(senses[0])
      store.setShortClickUsed()
    }
    void load()
    return () => {
      isShown = false
    }
  }, [])

  return (
    <WordPage
      word={word}
      flag={flag}
      details={joinPoses(poses)}
      scrollY={scrollY}
      colorPrimary={store.colorPrimary}
      back={() => {
        wikipediaLinkChanged('')
        back()
      }}
      close={close}
    >
      <SenseList
        groups={groups}
        scrollY={scrollY}
        renderTitle={(title) => <SectionHeader title={title} />}
        renderSense={(item, index) => (
          <SenseListElement
            item={item}
            index={index}
            languageCodes={shownCodes}
            allLocales={allLocales}
            wordItem={wordItem}
            colorPrimary={store.colorPrimary}
            userId={store.user.getFirebaseId()}
            senseClicked={senseClicked}
          />
        )}
      />
    </WordPage>
  )
}

import { useFocusEffect } from '@react-navigation/native'
import { useCallback, useRef, useState } from 'react'
import { SharedStorageService } from '#/core/SharedStorageService'
import { useStore } from '#/core/useStore'
import { loadDictionaryLanguages, type SelectableLanguage } from '../languages/dictionaryLanguages'
import { storeDictionaryLanguages } from '../languages/storeDictionaryLanguages'
import { searchCodes } from '../senses'

/** What searches go by: the languages, which the learner changes, and the sponsor's dictionaries. */
export function useDictionaryLanguages() {
  const { logger } = useStore()
  const [dictionaryLanguages, setDictionaryLanguages] = useState<string[]>([])
  // The client of the service adds to this very list. It is made anew with each change of the chosen languages.
  const [languageCodes, setLanguageCodes] = useState(() => searchCodes([]))
  const [sponsorDictionaries, setSponsorDictionaries] = useState<string[]>([])
  const latest = useRef({ dictionaryLanguages, languageCodes, sponsorDictionaries })
  latest.current = { dictionaryLanguages, languageCodes, sponsorDictionaries }
  const loaded = useRef<Promise<void>>(undefined)

  function take(languages: string[]) {
    setDictionaryLanguages(languages)
    setLanguageCodes(searchCodes(languages))
  }

  async function load() {
    setSponsorDictionaries(await new SharedStorageService().getSponsorDictionaries())
    const stored = await loadDictionaryLanguages()
    if (stored.join() !== latest.current.dictionaryLanguages.join()) take(stored)
  }
  // A new course brings its language along while the tab stays.
  useFocusEffect(
    // biome-ignore lint/correctness/useExhaustiveDependencies: whenever the tab comes to the front
    useCallback(() => {
      loaded.current = load().catch((error) => logger.logWarning(error))
    }, []),
  )

  function change(languages: string[]) {
    take(languages)
    storeDictionaryLanguages(languages).catch((error) => {
      logger.logWarning(error)
      take(dictionaryLanguages)
    })
  }

  return {
    dictionaryLanguages,
    languageCodes,
    sponsorDictionaries,
    addDictionaryLanguages: (rows: SelectableLanguage[]) =>
      change(rows.filter(({ selected }) => selected).map(({ langCode }) => langCode)),
    removeDictionaryLanguage: (code: string) => change(dictionaryLanguages.filter((language) => language !== code)),
    /** For a search that begins before all is read. */
    async whenLoaded() {
      await loaded.current
      return latest.current
    },
  }
}

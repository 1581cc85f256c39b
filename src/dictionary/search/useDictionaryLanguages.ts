import { useEffect, useRef, useState } from 'react'
import { SharedStorageService } from '#/core/SharedStorageService'
import { useStore } from '#/core/useStore'
import { loadDictionaryLanguages, type SelectableLanguage } from '../languages/dictionaryLanguages'
import { searchCodes } from '../senses'

/** What searches go by: the languages, which the learner changes, and the sponsor's dictionaries. */
export function useDictionaryLanguages() {
  const { logger } = useStore()
  const [dictionaryLanguages, setDictionaryLanguages] = useState<string[]>([])
  // The client of the service adds to this very list. It is made anew with each change of the chosen languages.
  const [languageCodes, setLanguageCodes] = useState(() => searchCodes([]))
  const [sponsorDictionaries, setSponsorDictionaries] = useState<string[]>([])
  const latest = useRef({ languageCodes, sponsorDictionaries })
  latest.current = { languageCodes, sponsorDictionaries }
  const loaded = useRef<Promise<void>>(undefined)

  function take(languages: string[]) {
    setDictionaryLanguages(languages)
    setLanguageCodes(searchCodes(languages))
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: once
  useEffect(() => {
    async function load() {
      setSponsorDictionaries(await new SharedStorageService().getSponsorDictionaries())
      take(await loadDictionaryLanguages())
    }
    loaded.current = load().catch((error) => logger.logWarning(error))
  }, [])

  async function change(languages: string[]) {
    const shared = new SharedStorageService()
    try {
      await shared.setDictionaryLanguages(languages)
      take(await shared.getDictionaryLanguages())
    } catch (error) {
      logger.logWarning(error)
    }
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

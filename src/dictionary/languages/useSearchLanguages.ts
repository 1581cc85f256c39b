import { useRef, useState } from 'react'
import { SharedStorageService } from '#/core/SharedStorageService'
import { searchCodes } from '../senses'
import { storeDictionaryLanguages } from './storeDictionaryLanguages'

/** What searches go by: the languages, which the learner changes, and the sponsor's dictionaries. */
export function useSearchLanguages(readLanguages: () => Promise<string[]>, warn: (error: unknown) => void) {
  const [current, setCurrent] = useState(() => ({
    /** Whether the learner's own languages are there. */
    isLoaded: false,
    dictionaryLanguages: [] as string[],
    // The service's client adds to this array itself. Each change of the chosen languages replaces it.
    languageCodes: searchCodes([]),
    sponsorDictionaries: [] as string[],
  }))
  const latest = useRef(current)
  const loaded = useRef<Promise<void>>(undefined)

  function take(changes: Partial<typeof current>) {
    latest.current = { ...latest.current, ...changes }
    setCurrent(latest.current)
  }
  const takeLanguages = (languages: string[]) =>
    take({ dictionaryLanguages: languages, languageCodes: searchCodes(languages) })

  async function read() {
    const known = latest.current.dictionaryLanguages
    take({ sponsorDictionaries: await new SharedStorageService().getSponsorDictionaries() })
    const stored = await readLanguages()
    // A change by the learner meanwhile is newer.
    const isNewer = latest.current.dictionaryLanguages !== known
    if (!isNewer && stored.join() !== known.join()) takeLanguages(stored)
  }

  return {
    ...current,
    load() {
      loaded.current = read()
        .catch(warn)
        .finally(() => take({ isLoaded: true }))
    },
    /** For a search that begins before all is read. */
    async whenLoaded() {
      await loaded.current
      return latest.current
    },
    change(languages: string[]) {
      takeLanguages(languages)
      storeDictionaryLanguages(languages).catch((error) => {
        warn(error)
        takeLanguages(current.dictionaryLanguages)
      })
    },
  }
}

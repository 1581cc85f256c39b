import { useRef, useState } from 'react'
import { PERSONAL } from '#/core/courseTitle'
import { LanguageTables } from '#/core/LanguageTables'
import { SharedStorageService } from '#/core/SharedStorageService'
import type { TextKey } from '#/texts/texts'
import { useOnce } from '#/ui/useOnce'
import type { DictionarySense } from '../dictionaryRequests'
import { canBeAdded, identifierOf, openLanguages, type SearchedWord } from '../senses'
import { writeSense } from '../writeSense'
import type { ExtensionStore } from './ExtensionStore'
import { FirebaseDatabaseService } from './FirebaseDatabaseService'

/** Timeout of the cloud, in ms. The request goes on, and its success still shows. */
const PATIENCE = 10_000

interface Practice {
  store: ExtensionStore
  item: DictionarySense
  wordItem: SearchedWord
  wikipediaUrl: string
  /** The languages that the sense explains, by the dictionary's names. */
  usedTranslations: string[]
  languageCodes: string[]
}

/** The personal courses that have a sense, and what puts it there and takes it out. */
export function usePractice({ store, item, wordItem, wikipediaUrl, usedTranslations, languageCodes }: Practice) {
  const { user } = store
  const firebaseId = user.getFirebaseId()
  const [service] = useState(() => new FirebaseDatabaseService(user))
  const [inDict, setInDict] = useState<string[]>([])
  const [loadingInDict, setLoadingInDict] = useState(true)
  const [error, setError] = useState<TextKey>()
  /** The languages among which the learner chooses. */
  const [buttons, setButtons] = useState<string[]>()
  const turn = useRef(0)

  const checkWordInIndices = async () =>
    setInDict(await new SharedStorageService().isWordIdentifierInIndices(firebaseId, identifierOf(item)))

  useOnce(() => void change(async () => {}))

  /** Shows the section as busy meanwhile. Failures without a message of their own stay silent. */
  async function change(work: () => Promise<void>) {
    turn.current++
    const current = turn.current
    setLoadingInDict(true)
    const timer = setTimeout(() => {
      if (current !== turn.current) return
      setError('MESSAGE__NO_CONNECTION')
      setLoadingInDict(false)
    }, PATIENCE)
    try {
      await work()
    } catch (failure) {
      console.warn(failure)
    }
    clearTimeout(timer)
    await checkWordInIndices().catch((failure) => console.warn(failure))
    if (current !== turn.current) return
    setError((shown) => (shown === 'MESSAGE__NO_CONNECTION' ? undefined : shown))
    setLoadingInDict(false)
  }

  const save = (languageNames: string[]) =>
    change(async () => {
      const { written, isTooLong, failures } = await writeSense(
        item,
        wordItem,
        wikipediaUrl,
        languageNames,
        async (language, identifier, word) => {
          await service.addToDictionary(firebaseId, language, PERSONAL, identifier, word)
          return true
        },
      )
      for (const failure of failures) console.warn(failure)
      if (isTooLong)
        setError(
          languageNames.length > 1
            ? 'INFO__VERBARO_DICTIONARY_ONE_OR_MORE_WORDS_TOO_LONG'
            : 'INFO__VERBARO_DICTIONARY_WORD_TOO_LONG',
        )
      if (written.length === 0) return
      const courses = written.map((language) => ({ language, title: PERSONAL }))
      // The app makes these courses when it comes to the foreground.
      await new SharedStorageService().addPersonalCourses(firebaseId, courses)
      await service.syncDictionary(user, courses)
    })

  const candidates = openLanguages(item, usedTranslations, wordItem, inDict, languageCodes)
  return {
    inDict,
    loadingInDict,
    error,
    buttons,
    canAdd: canBeAdded(usedTranslations, candidates, inDict),
    /** Asks for the course if there are several. */
    addToPractice() {
      setError(undefined)
      if (candidates.length === 1) return void save(candidates)
      setLoadingInDict(true)
      setButtons(candidates)
    },
    save: (languageNames: string[]) => void save(languageNames),
    hideButtons: () => setButtons(undefined),
    cancel: () => setLoadingInDict(false),
    removeFromDictionary: (code: string) =>
      void change(async () => {
        const language = LanguageTables.LTOLLONG[code]
        if (!language || !inDict.includes(code)) return
        await service.removeFromDictionary(firebaseId, language, PERSONAL, identifierOf(item))
        await service.syncDictionary(user, [{ language, title: PERSONAL }])
      }),
  }
}

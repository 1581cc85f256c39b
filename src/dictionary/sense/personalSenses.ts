import { whileConnected } from '#/backend/database'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { LanguageTables } from '#/core/LanguageTables'
import { SharedStorageService } from '#/core/SharedStorageService'
import { loadUserCourses } from '#/core/state/actions'
import { identifierOf, interfaceCode, type SearchedWord, textToLearn } from '../senses'
import { VerbaroConverter } from '../VerbaroConverter'
import type { DictionarySense } from '../VerbaroService'

/** The learner's words in personal courses, one course for each language. */

const TITLE = 'Personal'
const LONGEST = 100

const { ATOL, ATOLLONG, LTOLLONG } = LanguageTables

/** The codes of the languages whose personal courses have the sense. */
export const languagesWith = (userId: string, sense: DictionarySense): Promise<string[]> =>
  new SharedStorageService().isWordIdentifierInIndices(userId, identifierOf(sense))

export interface Added {
  /** The courses that have the word now, by their languages' long names. */
  written: string[]
  /** Whether a text was too long to be learnt. */
  isTooLong: boolean
}

/** Writes the sense into the personal courses of these languages, as far as it can be. */
export async function addSense(
  { user, logger }: ApplicationStore,
  sense: DictionarySense,
  searched: SearchedWord,
  link: string,
  languageNames: readonly string[],
): Promise<Added> {
  const service = new FirebaseDatabaseService(user, logger)
  let isTooLong = false
  async function write(name: string): Promise<string[]> {
    const [code, language] = [ATOL[name], ATOLLONG[name]]
    const text = textToLearn(sense, searched, name)
    if (!code || !language || !text) return []
    if (text.length > LONGEST) {
      isTooLong = true
      return []
    }
    const word = VerbaroConverter.verbaroWhateverToWord(sense, text, name === searched.language ? link : '', code)
    const identifier = identifierOf(sense)
    const isWritten = await whileConnected(
      service.addToDictionary(user.getFirebaseId(), language, TITLE, identifier, word),
    )
    return isWritten ? [language] : []
  }
  const writes = await Promise.allSettled(languageNames.map(write))
  for (const result of writes) if (result.status === 'rejected') logger.logWarning(result.reason)
  return { written: writes.flatMap((result) => (result.status === 'fulfilled' ? result.value : [])), isTooLong }
}

/** Brings what was written into the courses of this device; pictures and sounds follow. */
export async function importSenses(store: ApplicationStore, languages: readonly string[]): Promise<void> {
  const { user, logger, stateContainer } = store
  const service = new FirebaseDatabaseService(user, logger)
  const courses = languages.map((language) => ({ language, title: TITLE }))
  await whileConnected(service.syncDictionary(user, courses, false))
  service.syncDictionary(user, courses, true).catch((error) => logger.logWarning(error))
  if (store.user.getId() === user.getId()) stateContainer.dispatch(loadUserCourses(user))
}

export async function removeSense({ user, logger }: ApplicationStore, sense: DictionarySense, code: string) {
  const language = LTOLLONG[code]
  if (!language) return
  const service = new FirebaseDatabaseService(user, logger)
  await whileConnected(service.removeFromDictionary(user.getFirebaseId(), language, TITLE, identifierOf(sense)))
  await whileConnected(service.syncDictionary(user, [{ language, title: TITLE }]))
}

/** What a report on the sense's translation into a language is about. `nameOf` gives a language's name by its code. */
export function reportOf(
  sense: DictionarySense,
  searched: SearchedWord,
  languageName: string,
  userLocale: string,
  nameOf: (code: string) => string,
) {
  // A word isn't translated into its own language: then the learner means the translation that they read.
  const isOwn = languageName === searched.language
  const code = isOwn ? interfaceCode(userLocale) : (ATOL[languageName] ?? '')
  const translation = sense.translations?.[LanguageTables.LTOA[code] ?? '']?.[0]
  return {
    dbPath: 'DictionaryReports',
    wordToBeReported: translation || searched.word,
    searchWord: searched.word,
    language: nameOf(code),
    title: sense.translationServices?.[languageName] ?? sense.dictionary,
    searchLanguage: nameOf(ATOL[searched.language] ?? ''),
  }
}

import type { PersonalWord } from '#/backend/areas/dictionary'
import { LanguageTables } from '#/core/LanguageTables'
import type { DictionarySense } from './dictionaryRequests'
import { identifierOf, type SearchedWord, textToLearn } from './senses'
import { VerbaroConverter } from './VerbaroConverter'

const LONGEST = 100

/** Stores a word in the personal course of a language; false when it could not be stored. */
export type Store = (language: string, identifier: string, word: Partial<PersonalWord>) => Promise<boolean | undefined>

export interface Added {
  /** The courses that have the word now, by their languages' long names. */
  written: string[]
  /** Whether a text was too long to be learnt. */
  isTooLong: boolean
  failures: unknown[]
}

/** Writes the sense into the personal courses of these languages, as far as it can be. */
export async function writeSense(
  sense: DictionarySense,
  searched: SearchedWord,
  link: string,
  languageNames: readonly string[],
  store: Store,
): Promise<Added> {
  const added: Added = { written: [], isTooLong: false, failures: [] }
  async function write(name: string) {
    const [code, language] = [LanguageTables.ATOL[name], LanguageTables.ATOLLONG[name]]
    const text = textToLearn(sense, searched, name)
    if (!code || !language || !text) return
    if (text.length > LONGEST) {
      added.isTooLong = true
      return
    }
    const word = VerbaroConverter.verbaroWhateverToWord(sense, text, name === searched.language ? link : '', code)
    if ((await store(language, identifierOf(sense), word)) === false) throw new Error('The word was not stored')
    added.written.push(language)
  }
  await Promise.all(languageNames.map((name) => write(name).catch((error) => added.failures.push(error))))
  return added
}

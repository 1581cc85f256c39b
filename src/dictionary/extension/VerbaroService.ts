import { LanguageTables } from '#/core/LanguageTables'
import {
  addBases,
  askSenses,
  askWords,
  type DictionarySearchHit,
  type DictionarySensesResult,
} from '../dictionaryRequests'
import type { Logger } from './Logger'

/** Unlike in the app, a code that the dictionary doesn't know is sent as null. */
const nameOf = (code: string) => LanguageTables.LTOA[code] ?? null

/** The client of the dictionary service. */
export class VerbaroService {
  constructor(private readonly logger: Logger) {}

  /** Rejects when the service can't be asked. `languageCodes` may grow. */
  async search(
    text: string,
    languageCodes: string[],
    dictionaries: readonly string[] = [],
  ): Promise<DictionarySearchHit[]> {
    try {
      addBases(languageCodes)
      const answer = await askWords(text, languageCodes.map(nameOf), dictionaries)
      this.logger.logEvent('EXTENSION_VERBARO_SEARCH_RESPONSE', answer)
      return answer.response
    } catch (error) {
      this.logger.logEvent('VERBARO_SEARCH_RESPONSE_ERROR', { searchString: text })
      throw error
    }
  }

  /** The meanings of a word. Rejects when the service fails. */
  async senses(
    word: string,
    languageName: string,
    translationCodes: readonly string[],
    poses: readonly string[],
    dictionaries: readonly string[] = [],
  ): Promise<DictionarySensesResult> {
    try {
      const names = [...new Set(translationCodes.map(nameOf))]
      const answer = await askSenses(word, languageName, translationCodes, names, poses, dictionaries)
      this.logger.logEvent('EXTENSION_VERBARO_SENSES_RESPONSE', answer)
      return answer.response
    } catch (error) {
      this.logger.logEvent('VERBARO_SENSES_RESPONSE_ERROR', { word })
      throw error
    }
  }
}

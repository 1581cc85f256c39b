import { LONGEST_DOWNLOAD } from '#/backend/connectionCheck'
import { requestWithRetry } from '#/backend/requestWithRetry'
import { risingTime } from '#/backend/risingTime'
import { AppConfig } from '#/core/AppConfig'
import { ERROR_IDS } from '#/core/errorIds'
import { logger as appLogger, type Logger } from '#/core/Logger'
import { download } from '#/platform/files'
import {
  addBases,
  ask,
  askSenses,
  askWords,
  baseAddress,
  type DictionarySearchHit,
  type DictionarySense,
  type DictionarySensesResult,
  fillVariants,
  headers,
  nameOf,
  namesOf,
} from './dictionaryRequests'

export type { DictionarySearchHit, DictionarySense, DictionarySensesResult } from './dictionaryRequests'

/** Where the files of a personal course's words are. */
const folderOf = (courseLanguage: string, courseKey: string) =>
  `/${courseLanguage.replace(AppConfig.DICTIONARY_LANGUAGE_REGEX, '')}/${courseKey}`

/** The client of the dictionary service. */
export class VerbaroService {
  constructor(private readonly logger: Logger = appLogger) {}

  /** Words that the text may mean, in any of the languages. Rejects when the service fails. `languageCodes` may grow. */
  async search(
    text: string,
    languageCodes: string[],
    dictionaries: readonly string[] = [],
  ): Promise<DictionarySearchHit[]> {
    try {
      addBases(languageCodes)
      const { status, response } = await askWords(text, languageCodes.map(nameOf).filter(Boolean), dictionaries)
      const resultCount = response.length
      this.logger.logEvent('VERBARO_SEARCH_RESPONSE', { status, searchString: text, resultCount })
      return response
    } catch (error) {
      this.logger.logWarning(error, ERROR_IDS.VERBARO_SERVICE_01)
      throw error
    }
  }

  /** One meaning by its id; null when there is none. Rejects when the service fails. `languageCodes` may grow. */
  async sense(senseId: string, languageCodes: string[]): Promise<DictionarySense | null> {
    try {
      addBases(languageCodes)
      const { status, response } = await ask<DictionarySense | undefined>(AppConfig.DICTIONARY_SENSE_FUNCTION, {
        senseId,
        translations: namesOf(languageCodes),
      })
      if (response) fillVariants(response, languageCodes)
      this.logger.logEvent('VERBARO_SENSE_RESPONSE', { status, senseId })
      return response ?? null
    } catch (error) {
      this.logger.logWarning(error, ERROR_IDS.VERBARO_SERVICE_02)
      throw error
    }
  }

  /** The meanings of a word, translated into the languages of `translationCodes`. Rejects when the service fails. */
  async senses(
    word: string,
    languageName: string,
    translationCodes: readonly string[],
    poses: readonly string[],
    dictionaries: readonly string[] = [],
  ): Promise<DictionarySensesResult> {
    try {
      const { status, response } = await askSenses(
        word,
        languageName,
        translationCodes,
        namesOf(translationCodes),
        poses,
        dictionaries,
      )
      const { senses = [], wikipediaUrl } = response
      this.logger.logEvent('VERBARO_SENSES_RESPONSE', { status, word, resultCount: senses.length, wikipediaUrl })
      return response
    } catch (error) {
      this.logger.logWarning(error, ERROR_IDS.VERBARO_SERVICE_02)
      throw error
    }
  }

  /** Downloads a picture into a new file of the cache, which the caller has to remove. */
  async image(fileId: string): Promise<string> {
    const path = `cache:/dictionary/${risingTime()}.jpg`
    await this.fetchImage(fileId, path)
    return path
  }

  /** Downloads a pronunciation into a new file of the cache, which the caller has to remove. */
  async audio(fileId: string): Promise<string> {
    const path = `cache:/dictionary/${risingTime()}.mp3`
    await this.fetchAudio(fileId, path)
    return path
  }

  /** Downloads the picture of a word into its personal course. */
  storeImage(fileId: string, courseLanguage: string, courseKey: string): Promise<void> {
    return this.fetchImage(fileId, `${folderOf(courseLanguage, courseKey)}/${fileId}`)
  }

  /** Downloads the pronunciation of a word into its personal course. */
  storeAudio(fileId: string, courseLanguage: string, courseKey: string): Promise<void> {
    const name = fileId.replace(AppConfig.FIREBASE_DB_IDENTIFIER_REGEX, '')
    return this.fetchAudio(fileId, `${folderOf(courseLanguage, courseKey)}/${name}.mp3`)
  }

  private async fetchImage(fileId: string, path: string) {
    await this.fetchFile(AppConfig.DICTIONARY_IMAGES_DOWNLOAD_FUNCTION, fileId, path, 'image/jpeg')
    this.logger.logEvent('VERBARO_IMAGE_RESPONSE', { imageId: fileId })
  }

  private async fetchAudio(fileId: string, path: string) {
    await this.fetchFile(AppConfig.DICTIONARY_AUDIO_DOWNLOAD_FUNCTION, fileId, path, 'audio/mpeg')
    this.logger.logEvent('VERBARO_AUDIO_RESPONSE', { fileId })
  }

  private fetchFile(name: string, fileId: string, path: string, type: string) {
    return requestWithRetry(
      (signal) =>
        download(baseAddress() + name, path, {
          headers: headers({ Accept: type }),
          body: JSON.stringify({ fileId }),
          signal,
        }),
      LONGEST_DOWNLOAD,
    )
  }
}

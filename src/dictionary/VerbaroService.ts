import { localCloud, project } from '#/backend/cloudProject'
import { risingTime } from '#/backend/risingTime'
import { AppConfig } from '#/core/AppConfig'
import { ERROR_IDS } from '#/core/errorIds'
import { LanguageTables } from '#/core/LanguageTables'
import { Logger } from '#/core/Logger'
import { download } from '#/platform/files'

/** A word that was found. */
export interface DictionarySearchHit {
  word: string
  /** By the service's name, as "GERMAN". */
  language: string
  poses?: string[]
  /** An article about the word. */
  contentLink?: string
}

/** One meaning of a word. Languages have the service's names, as "GERMAN". */
export interface DictionarySense {
  id: string
  dictionary: string
  pos?: string[]
  definition?: string
  examples?: { text: string }[]
  translations?: Record<string, string[] | null | undefined>
  /** The machine that made a translation. */
  translationServices?: Record<string, string>
  variants?: { word: string }[]
  phonetics?: { audioFileId?: string }[]
  imageFileId?: string
  distractors?: string[]
}

export interface DictionarySensesResult {
  senses?: DictionarySense[]
  wikipediaUrl: string
}

/** The service translates into a variant of a language or into its base. */
const BASES = [
  ['ex', 'es'],
  ['er', 'es'],
  ['br', 'pt'],
  ['zt', 'zh'],
] as const

const MOST_RESULTS = 50

const nameOf = (code: string) => LanguageTables.LTOA[code] ?? ''
const namesOf = (codes: readonly string[]) => [...new Set(codes.map(nameOf).filter(Boolean))]

/** Asks for the bases of variants, too. The caller's list keeps them, so that the look-up of a found word has them. */
function addBases(codes: string[]) {
  for (const [variant, base] of BASES) if (codes.includes(variant) && !codes.includes(base)) codes.push(base)
}

/** Gives a variant what its base has, unless it has something of its own. */
function fillVariants({ translations, translationServices }: DictionarySense, codes: readonly string[]) {
  if (!translations) return
  for (const [variant, base] of BASES) {
    const [name, baseName] = [nameOf(variant), nameOf(base)]
    if (!codes.includes(variant) || translations[name] || !translations[baseName]) continue
    translations[name] = translations[baseName]
    if (translationServices?.[baseName]) translationServices[name] = translationServices[baseName]
  }
}

/** A build without a dictionary service asks the cloud of the developer's machine, if it uses that. */
function baseAddress(): string {
  if (AppConfig.DICTIONARY_API) return AppConfig.DICTIONARY_API
  if (project) throw new Error('This build has no dictionary service')
  return `${localCloud().origin}/`
}

const headers = (more?: Record<string, string>) => ({
  'Content-Type': 'application/json',
  'x-api-key': AppConfig.DICTIONARY_API_KEY,
  ...more,
})

/** Where the files of a personal course's words are. */
const folderOf = (courseLanguage: string, courseKey: string) =>
  `/${courseLanguage.replace(AppConfig.DICTIONARY_LANGUAGE_REGEX, '')}/${courseKey}`

/** The client of the dictionary service. */
export class VerbaroService {
  constructor(private readonly logger = new Logger()) {}

  /** Words that the text may mean, in any of the languages; none when the service fails. `languageCodes` may grow. */
  async search(
    text: string,
    languageCodes: string[],
    dictionaries: readonly string[] = [],
  ): Promise<DictionarySearchHit[]> {
    try {
      addBases(languageCodes)
      const { status, response } = await this.ask<DictionarySearchHit[]>(AppConfig.DICTIONARY_WORDSEARCH_FUNCTION, {
        inputText: text.trim().replace(/["']/g, ''),
        languages: languageCodes.map(nameOf).filter(Boolean),
        ...(dictionaries.length > 0 && { dictionaries }),
        number: MOST_RESULTS,
      })
      const resultCount = response.length
      this.logger.logEvent('VERBARO_SEARCH_RESPONSE', { status, searchString: text, resultCount })
      return response
    } catch (error) {
      this.logger.logWarning(error, ERROR_IDS.VERBARO_SERVICE_01)
      return []
    }
  }

  /** One meaning by its id; null when the service fails. `languageCodes` may grow. */
  async sense(senseId: string, languageCodes: string[]): Promise<DictionarySense | null> {
    try {
      addBases(languageCodes)
      const { status, response } = await this.ask<DictionarySense | undefined>(AppConfig.DICTIONARY_SENSE_FUNCTION, {
        senseId,
        translations: namesOf(languageCodes),
      })
      if (response) fillVariants(response, languageCodes)
      this.logger.logEvent('VERBARO_SENSE_RESPONSE', { status, senseId })
      return response ?? null
    } catch (error) {
      this.logger.logWarning(error, ERROR_IDS.VERBARO_SERVICE_02)
      return null
    }
  }

  /** The meanings of a word, translated into the languages of `translationCodes`; none when the service fails. */
  async senses(
    word: string,
    languageName: string,
    translationCodes: readonly string[],
    poses: readonly string[],
    dictionaries: readonly string[] = [],
  ): Promise<DictionarySensesResult> {
    try {
      const { status, response } = await this.ask<DictionarySensesResult>(AppConfig.DICTIONARY_SENSES_FUNCTION, {
        word,
        language: languageName,
        translations: namesOf(translationCodes),
        poses,
        ...(dictionaries.length > 0 && { dictionaries, dictionaryPriority: dictionaries }),
        number: MOST_RESULTS,
      })
      const { senses = [], wikipediaUrl } = response
      for (const sense of senses) fillVariants(sense, translationCodes)
      this.logger.logEvent('VERBARO_SENSES_RESPONSE', { status, word, resultCount: senses.length, wikipediaUrl })
      return response
    } catch (error) {
      this.logger.logWarning(error, ERROR_IDS.VERBARO_SERVICE_02)
      return { senses: [], wikipediaUrl: '' }
    }
  }

  /** A picture in a new file of the cache, which its user removes. */
  async image(fileId: string): Promise<string> {
    const path = `cache:/dictionary/${risingTime()}.jpg`
    await this.fetchImage(fileId, path)
    return path
  }

  /** A pronunciation in a new file of the cache, which its user removes. */
  async audio(fileId: string): Promise<string> {
    const path = `cache:/dictionary/${risingTime()}.mp3`
    await this.fetchAudio(fileId, path)
    return path
  }

  /** For a word of a personal course. */
  storeImage(fileId: string, courseLanguage: string, courseKey: string): Promise<void> {
    return this.fetchImage(fileId, `${folderOf(courseLanguage, courseKey)}/${fileId}`)
  }

  /** For a word of a personal course. */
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
    return download(baseAddress() + name, path, {
      headers: headers({ Accept: type }),
      body: JSON.stringify({ fileId }),
    })
  }

  private async ask<Response>(name: string, body: object): Promise<{ status: unknown; response: Response }> {
    const answer = await fetch(baseAddress() + name, {
      method: 'POST',
      headers: headers(),
      body: JSON.stringify(body),
    })
    if (!answer.ok) throw new Error(`The dictionary service answered with ${answer.status}`)
    return answer.json()
  }
}

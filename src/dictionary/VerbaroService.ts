import { localCloud, project } from '#/backend/cloudProject'
import { AppConfig } from '#/core/AppConfig'
import { ERROR_IDS } from '#/core/errorIds'
import { LanguageTables } from '#/core/LanguageTables'
import { Logger } from '#/core/Logger'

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

/** The client of the dictionary service. */
export class VerbaroService {
  constructor(private readonly logger = new Logger()) {}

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
        translations: [...new Set(translationCodes.map(nameOf).filter(Boolean))],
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

  private async ask<Response>(name: string, body: object): Promise<{ status: unknown; response: Response }> {
    const answer = await fetch(baseAddress() + name, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', 'x-api-key': AppConfig.DICTIONARY_API_KEY },
      body: JSON.stringify(body),
    })
    return answer.json()
  }
}

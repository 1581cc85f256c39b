import { localCloud, project } from '#/backend/cloudProject'
import { requestWithRetry } from '#/backend/requestWithRetry'
import { AppConfig } from '#/core/AppConfig'
import { LanguageTables } from '#/core/LanguageTables'

/** What the app and its extension both ask the dictionary service. */

/** A word that was found. */
export interface DictionarySearchHit {
  word: string
  /** By the service's name, as "GERMAN". */
  language: string
  /** The parts of speech by the service's own names, as "noun": they are shown as they come, in every language. */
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

/** The base of a language variant; undefined for other languages. */
export const baseOf = (code: string): string | undefined => BASES.find(([variant]) => variant === code)?.[1]

const MOST_RESULTS = 50

export const nameOf = (code: string) => LanguageTables.LTOA[code] ?? ''
export const namesOf = (codes: readonly string[]) => [...new Set(codes.map(nameOf).filter(Boolean))]

/** Asks for the bases of variants, too. The caller's list keeps them, so that the look-up of a found word has them. */
export function addBases(codes: string[]) {
  for (const [variant, base] of BASES) if (codes.includes(variant) && !codes.includes(base)) codes.push(base)
}

/** Gives each variant the translation of its base, unless it has one of its own. */
export function fillVariants({ translations, translationServices }: DictionarySense, codes: readonly string[]) {
  if (!translations) return
  for (const [variant, base] of BASES) {
    const [name, baseName] = [nameOf(variant), nameOf(base)]
    if (!codes.includes(variant) || translations[name] || !translations[baseName]) continue
    translations[name] = translations[baseName]
    if (translationServices?.[baseName]) translationServices[name] = translationServices[baseName]
  }
}

/** A build without a dictionary service asks the cloud of the developer's machine, if it uses that. */
export function baseAddress(): string {
  if (AppConfig.DICTIONARY_API) return AppConfig.DICTIONARY_API
  if (project) throw new Error('This build has no dictionary service')
  return `${localCloud().origin}/`
}

export const headers = (more?: Record<string, string>) => ({
  'Content-Type': 'application/json',
  'x-api-key': AppConfig.DICTIONARY_API_KEY,
  ...more,
})

/** Timeout of a request with its retry, in ms. */
const PATIENCE = 30_000

/** The service's answer, unchanged, with its status. */
export interface Answer<Response> {
  status: unknown
  response: Response
}

export async function ask<Response>(name: string, body: object): Promise<Answer<Response>> {
  return requestWithRetry(async (signal) => {
    const answer = await fetch(baseAddress() + name, {
      method: 'POST',
      headers: headers(),
      body: JSON.stringify(body),
      signal,
    })
    if (!answer.ok) throw new Error(`The dictionary service answered with ${answer.status}`)
    return answer.json()
  }, PATIENCE)
}

/** Words that the text may mean. Languages have the service's names. */
export async function askWords(
  text: string,
  languages: readonly (string | null)[],
  dictionaries: readonly string[],
): Promise<Answer<DictionarySearchHit[]>> {
  const answer = await ask<DictionarySearchHit[] | undefined>(AppConfig.DICTIONARY_WORDSEARCH_FUNCTION, {
    // Curved quotation marks, too, as iPhones type them.
    inputText: text.trim().replace(/["'‘’“”]/g, ''),
    languages,
    ...(dictionaries.length > 0 && { dictionaries }),
    number: MOST_RESULTS,
  })
  const { status, response } = answer
  if (!response) throw new Error(`The dictionary service gave no words, but ${status}`)
  return { ...answer, response }
}

/** The meanings of a word, with their translations into the languages of the codes. */
export async function askSenses(
  word: string,
  languageName: string,
  translationCodes: readonly string[],
  translations: readonly (string | null)[],
  poses: readonly string[],
  dictionaries: readonly string[],
): Promise<Answer<DictionarySensesResult>> {
  const answer = await ask<DictionarySensesResult>(AppConfig.DICTIONARY_SENSES_FUNCTION, {
    word,
    language: languageName,
    translations,
    poses,
    ...(dictionaries.length > 0 && { dictionaries, dictionaryPriority: dictionaries }),
    number: MOST_RESULTS,
  })
  for (const sense of answer.response.senses ?? []) fillVariants(sense, translationCodes)
  return answer
}

import { AppConfig } from '#/core/AppConfig'
import { dictionaryCode } from '#/core/dictionaryCode'
import { LanguageTables } from '#/core/LanguageTables'
import type { LocaleTable } from '#/core/seeds/SeedLocales'
import { getCurrentLocale } from '#/texts/texts'
import { baseOf, type DictionarySearchHit, type DictionarySense } from './dictionaryRequests'

/** What the app and its extension do alike with what the dictionary answers. */

const { ATOL, LAVAILABLETARGETLANG, LTOA } = LanguageTables

export type SearchedWord = Pick<DictionarySearchHit, 'word' | 'language'>

/** Senses of one part of speech. */
export interface SenseGroup {
  title: string
  data: DictionarySense[]
}

/** The learner's language, as the dictionary knows it. */
export const interfaceCode = (locale = getCurrentLocale()): string => dictionaryCode(locale)

/** The name of a language's flag; '' for none. */
export const flagIn = (locales: LocaleTable, code: string | undefined): string => locales[code ?? '']?.image ?? ''

export const flagOf = (locales: LocaleTable, { language }: DictionarySearchHit): string =>
  flagIn(locales, ATOL[language])

/** The learner's language and those chosen. */
const MOST_SEARCHED = AppConfig.MAX_LANG_DICTIONARY + 1

/** What is searched in, the learner's language first. */
export const searchCodes = (dictionaryLanguages: readonly string[]): string[] =>
  [...new Set([interfaceCode(), ...dictionaryLanguages])].slice(0, MOST_SEARCHED)

/**
 * The languages into whose courses words can go. Unlike in searches, the base of a variant counts only if the variant has no
 * courses: Mexican words go into Spanish, but readers of Brazilian don't learn Portuguese.
 */
export function courseCodes(dictionaryLanguages: readonly string[]): string[] {
  const [own, ...chosen] = searchCodes(dictionaryLanguages)
  const bases = chosen.flatMap((code) => (LAVAILABLETARGETLANG.includes(code) ? [] : (baseOf(code) ?? [])))
  return [...new Set([own, ...chosen, ...bases])]
}

export const joinTexts = (texts: readonly string[] | undefined): string => (texts ?? []).filter(Boolean).join(', ')

/** The key of a sense in the indices and in the cloud. */
export const identifierOf = ({ id }: DictionarySense): string => `verbaro_${id}`

export const firstTranslation = ({ translations }: DictionarySense, languageName: string): string =>
  translations?.[languageName]?.[0] ?? ''

/** The languages, by the dictionary's names, into which a list shows the translations. */
export const shownTranslations = (sense: DictionarySense, codes: readonly string[]): string[] =>
  Object.keys(sense.translations ?? {}).filter(
    (name) => codes.includes(ATOL[name] ?? '') && firstTranslation(sense, name),
  )

/** The languages that are shown beside a word, without its own. */
export const codesBeside = (codes: readonly string[], languageName: string): string[] =>
  codes.filter((code) => code !== ATOL[languageName])

/** Dictionaries without parts of speech. Their senses form a group of their own, apart from other senses without one. */
const WITHOUT_POS = ['brenvo', 'vastekautomotive', 'dastrevin', 'sorvel', 'ostrivel']
const NO_POS = 'misc'

/** English says enough by its definition or an example; other languages need a translation. */
export function isShown({ translations, definition, examples }: DictionarySense, codes: readonly string[]): boolean {
  const names = Object.keys(translations ?? {})
  const isExplained = !!definition || (examples ?? []).length > 0
  return names.some((name) => codes.includes(ATOL[name] ?? '')) || (names.includes('ENGLISH') && isExplained)
}

/** Groups senses by part of speech, in the order in which these first come. */
export function groupSenses(senses: readonly DictionarySense[], codes: readonly string[]): SenseGroup[] {
  const groups = new Map<string, DictionarySense[]>()
  for (const sense of senses) {
    if (!isShown(sense, codes)) continue
    const isListed = WITHOUT_POS.includes((sense.dictionary ?? '').toLowerCase())
    const key = sense.pos?.[0] || (isListed ? '' : NO_POS)
    groups.set(key, [...(groups.get(key) ?? []), sense])
  }
  return [...groups].map(([key, data]) => ({ title: key === NO_POS ? '' : key, data }))
}

/** What a learner of this language would learn from the sense; '' for nothing. */
export function textToLearn(sense: DictionarySense, searched: SearchedWord, languageName: string): string {
  const hasTranslations = Object.keys(sense.translations ?? {}).length > 0
  return languageName === searched.language || !hasTranslations ? searched.word : firstTranslation(sense, languageName)
}

/** The languages that a sense explains, by the dictionary's names. `codes` are those shown beside it. */
export function courseLanguages(sense: DictionarySense, searched: SearchedWord, codes: readonly string[]): string[] {
  const names = Object.keys(sense.translations ?? {}).filter((name) => {
    const code = ATOL[name] ?? ''
    return codes.includes(code) && LAVAILABLETARGETLANG.includes(code) && name !== searched.language
  })
  return names.length === 0 && sense.definition ? ['ENGLISH'] : names
}

/**
 * The languages into whose courses a learner can still put the sense: the word's own, too, but not those that have it, nor
 * the learner's, nor one in which there is nothing to learn. Readers of Brazilian find words in Portuguese, too, but learn
 * it only if it is among the chosen codes.
 */
export function openLanguages(
  sense: DictionarySense,
  names: readonly string[],
  searched: SearchedWord,
  addedCodes: readonly string[],
  chosenCodes: readonly string[],
): string[] {
  const own = interfaceCode()
  const code = ATOL[searched.language] ?? ''
  const isOwn = code === own || (code === baseOf(own) && !chosenCodes.includes(code))
  const withWord = isOwn ? names : [...new Set([...names, searched.language])]
  return withWord.filter((name) => {
    const code = ATOL[name] ?? ''
    return !addedCodes.includes(code) && (code !== own || own === 'en') && textToLearn(sense, searched, name)
  })
}

/** A word in all languages that it explains is offered no more, even if its own were left. */
export const canBeAdded = (names: readonly string[], open: readonly string[], addedCodes: readonly string[]) =>
  addedCodes.length < names.length && open.length > 0

/** Whether a learner who reads the interface's language would understand the word. */
export const isUnderstood = ({ translations, definition }: DictionarySense): boolean =>
  !!definition || (LTOA[interfaceCode()] ?? '') in (translations ?? {})

/** The font sizes of the word in its header: pulled down, at rest and scrolled away. */
export function headerFontSizes(word: string): [number, number, number] {
  if (word.length > 100) return [18, 15, 12]
  return word.length > 50 ? [24, 18, 12] : [30, 24, 16]
}

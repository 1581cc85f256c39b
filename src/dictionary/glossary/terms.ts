import type { GlossaryEntry } from './GlossaryRegistry'

export interface TermPair {
  motherLanguageWord: string
  courseLanguageWord: string
}

const PREFIX = 'Trans'
/** Only the first entries tell which languages a glossary has. */
const ENTRIES_WITH_LANGUAGES = 10

export const languagesOf = (terms: readonly GlossaryEntry[]): string[] => [
  ...new Set(
    terms
      .slice(0, ENTRIES_WITH_LANGUAGES)
      .flatMap((entry) => Object.keys(entry).map((key) => key.slice(PREFIX.length))),
  ),
]

/** The terms that exist in both languages and have the text in one of them. */
export function findTerms(terms: readonly GlossaryEntry[], from: string, to: string, text: string): TermPair[] {
  const wanted = text.toLowerCase()
  const pairs: TermPair[] = []
  for (const entry of terms) {
    const motherLanguageWord = entry[PREFIX + from]
    const courseLanguageWord = entry[PREFIX + to]
    if (!motherLanguageWord || !courseLanguageWord) continue
    if (motherLanguageWord.toLowerCase().includes(wanted) || courseLanguageWord.toLowerCase().includes(wanted))
      pairs.push({ motherLanguageWord, courseLanguageWord })
  }
  return pairs
}

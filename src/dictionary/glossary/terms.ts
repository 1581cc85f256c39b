import type { GlossaryEntry } from './GlossaryRegistry'

interface TermPair {
  motherLanguageWord: string
  courseLanguageWord: string
  /** Both in small letters. */
  searched: string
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

/** The terms that exist in both languages. */
export function pairsOf(terms: readonly GlossaryEntry[], from: string, to: string): TermPair[] {
  return terms.flatMap((entry) => {
    const motherLanguageWord = entry[PREFIX + from]
    const courseLanguageWord = entry[PREFIX + to]
    if (!motherLanguageWord || !courseLanguageWord) return []
    const searched = `${motherLanguageWord}\n${courseLanguageWord}`.toLowerCase()
    return [{ motherLanguageWord, courseLanguageWord, searched }]
  })
}

/** The pairs that have the text in one of their languages. */
export function findTerms(pairs: readonly TermPair[], text: string): readonly TermPair[] {
  // The terms have straight apostrophes, an iPhone's keyboard curved ones.
  const wanted = text.toLowerCase().replace(/[‘’]/g, "'")
  return wanted ? pairs.filter(({ searched }) => searched.includes(wanted)) : pairs
}

import type { PatternsDefinition } from 'hyphen'

interface Language {
  load(): Promise<{ default: PatternsDefinition }>
  /** How many letters stand at least before the first break and after the last one. */
  shortest: readonly [first: number, last: number]
}

const german: Language = { load: () => import('hyphen/patterns/de-1996'), shortest: [2, 2] }

const languages: Record<string, Language | undefined> = {
  Deutsch: german,
  German: german,
  English: { load: () => import('hyphen/patterns/en-us'), shortest: [2, 3] },
  French: { load: () => import('hyphen/patterns/fr'), shortest: [2, 3] },
  Spanish: { load: () => import('hyphen/patterns/es'), shortest: [2, 2] },
  Italian: { load: () => import('hyphen/patterns/it'), shortest: [2, 2] },
  Portuguese: { load: () => import('hyphen/patterns/pt'), shortest: [2, 4] },
}

const SOFT_HYPHEN = '\u00AD'

/** Splits a text into fragments. */
export type Hyphenate = (text: string) => string[]

/** Returns a function that cuts words of a course language, named in full; undefined for one without patterns. */
export async function loadHyphenation(courseLanguage: string): Promise<Hyphenate | undefined> {
  const language = languages[courseLanguage]
  if (!language) return
  const [{ default: createHyphenator }, { default: patterns }] = await Promise.all([import('hyphen'), language.load()])
  const insertHyphens = createHyphenator(patterns, { hyphenChar: SOFT_HYPHEN })
  return (text) => joinShortEnds((insertHyphens(text) as string).split(SOFT_HYPHEN), language.shortest)
}

/** Joins what is too short: the patterns alone break nearer to a word's ends than its language does. */
function joinShortEnds(fragments: string[], [first, last]: Language['shortest']): string[] {
  const joined = [...fragments]
  while (joined.length > 1 && joined[0].length < first) joined.splice(0, 2, joined[0] + joined[1])
  while (joined.length > 1 && joined[joined.length - 1].length < last) joined.splice(-2, 2, joined.slice(-2).join(''))
  return joined
}

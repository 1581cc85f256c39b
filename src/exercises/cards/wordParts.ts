export interface WordParts {
  /** In the right order. */
  parts: string[]
  /** The places of the parts that end a word. */
  wordEnds: number[]
}

export interface Cutting {
  /** The text's fragments in order; without it words fall into pairs of letters. */
  hyphenate?: (text: string) => string[]
  /** The text is Japanese in Latin letters. */
  isTransliteration?: boolean
}

/** Cuts a word or a short phrase into what the learner puts together again. A long phrase is only cut into its words. */
export function cutIntoParts(text: string, cutting: Cutting): WordParts {
  const words = text.trim().split(' ')
  if (words.length > 3) return { parts: words, wordEnds: words.map((_, index) => index) }
  const parts: string[] = []
  const wordEnds: number[] = []
  for (const word of words.filter(Boolean)) {
    parts.push(...cutWord(word, cutting))
    wordEnds.push(parts.length - 1)
  }
  return { parts, wordEnds }
}

function cutWord(word: string, { hyphenate, isTransliteration }: Cutting): string[] {
  if (isTransliteration) return syllablesOf(word)
  const fragments = hyphenate?.(word) ?? []
  return fragments.length > 2 ? fragments : pairsOf(word)
}

/** A letter that is left over comes first. */
function pairsOf(word: string): string[] {
  if (word.length === 2) return [...word]
  const odd = word.length % 2
  return [word.slice(0, odd), ...(word.slice(odd).match(/../gs) ?? [])].filter(Boolean)
}

const isVowel = (letter: string | undefined) => !!letter && 'aeiou'.includes(letter)

function endsSyllable(letter: string, next: string, afterNext: string | undefined): boolean {
  if (isVowel(letter)) return next === 'n' ? isVowel(afterNext) : !isVowel(next)
  return letter === 'n' ? !isVowel(next) : letter === next
}

function syllablesOf(word: string): string[] {
  const syllables = ['']
  for (let i = 0; i < word.length; i++) {
    syllables[syllables.length - 1] += word[i]
    if (i < word.length - 1 && endsSyllable(word[i], word[i + 1], word[i + 2])) syllables.push('')
  }
  return syllables
}

import { DataFunctions } from '#/core/DataFunctions'
import type { Hyphenate } from '../cards/hyphenation'

export interface WordParts {
  /** In the right order. */
  parts: string[]
  /** The places of the parts that end a word. */
  wordEnds: number[]
}

interface Cutting {
  /** Without it words fall into pairs of letters. */
  hyphenate?: Hyphenate
  /** The text is Japanese in Latin letters. */
  isTransliteration?: boolean
}

/** One of a word's forms, which are separated by semicolons. */
export const chooseForm = (text: string): string => {
  const forms = text.split(';').map((form) => form.trim())
  return DataFunctions.shuffle(forms.filter(Boolean))[0] ?? ''
}

/** Cuts a word or a short phrase into what the learner puts together again. A long phrase is only cut into its words. */
export function cutIntoParts(text: string, cutting: Cutting = {}): WordParts {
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
  return word.match(word.length % 2 ? /^.|../gs : /../gs) ?? []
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

/** The parts that are placed, with a blank after each word. */
export const joinParts = ({ parts, wordEnds }: WordParts, placed: number): string =>
  parts
    .slice(0, placed)
    .map((part, index) => (wordEnds.includes(index) ? `${part} ` : part))
    .join('')

/**
 * The order of the tiles once the chosen part is placed as the next one; nothing when it isn't its turn. Of two tiles
 * with the same text, the one that was chosen counts as the next.
 */
export function placePart(parts: string[], order: number[], next: number, chosen: number): number[] | undefined {
  if (chosen === next) return order
  if (chosen < next || parts[chosen] !== parts[next]) return
  return order.map((part) => (part === chosen ? next : part === next ? chosen : part))
}

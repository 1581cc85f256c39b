import { plainText } from '#/basics/plainText'
import { DataFunctions } from '#/core/DataFunctions'
import { alternativesOf } from '#/core/textForms'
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
  /** The text tells how a Japanese word is read, in Latin letters or in kana. */
  isTransliteration?: boolean
}

/** One of a word's forms, which are separated by semicolons. */
export const chooseForm = (text: string): string => {
  const forms = alternativesOf(text).map((form) => form.trim())
  return DataFunctions.shuffle(forms.filter(Boolean))[0] ?? ''
}

/** Cuts a word or a short phrase into what the learner puts together again. A long phrase is only cut into its words. */
export function cutIntoParts(text: string, cutting: Cutting = {}): WordParts {
  const words = plainText(text).split(' ')
  if (words.length > 3) return { parts: words, wordEnds: words.map((_, index) => index) }
  const parts: string[] = []
  const wordEnds: number[] = []
  for (const word of words) {
    parts.push(...cutWord(word, cutting))
    wordEnds.push(parts.length - 1)
  }
  return { parts, wordEnds }
}

/** Leaves stress marks and vowel signs with the letter that they belong to. */
export function keepSigns(parts: readonly string[]): string[] {
  const kept: string[] = []
  for (const part of parts) {
    const [signs] = /^\p{M}*/u.exec(part) ?? ['']
    if (kept.length > 0) kept[kept.length - 1] += signs
    const rest = kept.length > 0 ? part.slice(signs.length) : part
    if (rest) kept.push(rest)
  }
  return kept
}

function cutWord(word: string, { hyphenate, isTransliteration }: Cutting): string[] {
  if (isTransliteration && /[a-z]/i.test(word)) return syllablesOf(word)
  const fragments = hyphenate?.(word) ?? []
  return fragments.length > 2 ? fragments : keepSigns(pairsOf(word))
}

/** A letter that is left over comes first. */
function pairsOf(word: string): string[] {
  const letters = [...word]
  if (letters.length === 2) return letters
  return word.match(letters.length % 2 ? /^.|../gsu : /../gsu) ?? []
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

/** Parts that come into their places one after another. */
export interface Puzzle extends WordParts {
  /** The parts as their tiles are shown. */
  order: number[]
  /** How many parts are in their place. */
  placed: number
}

export const makePuzzle = (cut: WordParts): Puzzle => ({
  ...cut,
  order: DataFunctions.shuffle(cut.parts.map((_, part) => part)),
  placed: 0,
})

/** The first order in which these parts give the text. */
function arrange(text: string, parts: readonly string[], left: readonly number[]): number[] | undefined {
  if (left.length === 0) return []
  const tried = new Set<string>()
  for (const part of left) {
    if (tried.has(parts[part]) || !text.startsWith(parts[part])) continue
    tried.add(parts[part])
    const others = left.filter((other) => other !== part)
    const following = arrange(text.slice(parts[part].length).trimStart(), parts, others)
    if (following) return [part, ...following]
  }
}

/**
 * The puzzle with the chosen part as its next one; nothing when those that are left can't complete the text then. Of
 * "cher", "ch" and "er" two may begin "chercher". The parts get the numbers of their new places.
 */
export function placePart(puzzle: Puzzle, chosen: number): Puzzle | undefined {
  const { parts, order, placed } = puzzle
  if (chosen === placed) return { ...puzzle, placed: placed + 1 }
  const text = joinParts(puzzle, parts.length)
  const start = joinParts(puzzle, placed).length
  if (chosen < placed || !text.startsWith(parts[chosen], start)) return
  const left = [...parts.keys()].filter((part) => part >= placed && part !== chosen)
  const following = arrange(text.slice(start + parts[chosen].length).trimStart(), parts, left)
  if (!following) return

  const places = [...parts.keys()].slice(0, placed).concat(chosen, following)
  const wordEnds: number[] = []
  let end = 0
  for (const [place, part] of places.entries()) {
    end += parts[part].length
    if (text[end] !== ' ') continue
    wordEnds.push(place)
    end++
  }
  return {
    parts: places.map((part) => parts[part]),
    wordEnds,
    order: order.map((part) => places.indexOf(part)),
    placed: placed + 1,
  }
}

import { KeyboardCharModel } from './records/KeyboardCharModel'
import type { WordModel } from './records/WordModel'
import { meaningsOf } from './textForms'

/** A piece of a compared answer: -1 only the answer has it, 1 only the solution has it, 0 both have it. */
export type DiffSegment = readonly [operation: number, text: string]

/** The meanings of a word and of its translation, each with its forms, and the word's picture. */
export interface WordMeanings {
  words: string[][]
  translations: string[][]
  picture: string
}

export const meaningsOfWord = (word: WordModel): WordMeanings =>
  toWordMeanings(word.getWord(), word.getTranslation(), word.getPicture())

export const toWordMeanings = (word: string, translation?: string, picture = ''): WordMeanings => ({
  words: meaningsOf(word),
  translations: meaningsOf(translation),
  picture,
})

/** "teacher" can be taken for "teacher (male)", but "teacher (female)" can't. */
const overlap = (some: string[][], others: string[][]) =>
  some.some((one) => others.some((other) => one.includes(other[0]) || other.includes(one[0])))

export const ExerciseFunctions = {
  /** Whether two words can't be told apart in one of the two languages: then don't offer both as answers. */
  canBeConfused: (one: WordMeanings, other: WordMeanings): boolean =>
    overlap(one.words, other.words) ||
    overlap(one.translations, other.translations) ||
    (!!one.picture && one.picture === other.picture && !one.translations.length && !other.translations.length),

  /** How many wrong keys a keyboard gets beside the right ones: the shorter the word, the more. */
  getDistractorCount(characters: number) {
    if (characters < 3) return 5
    if (characters < 5) return 4
    if (characters < 7) return 3
    return characters < 9 ? 2 : 1
  },

  getCharsFromString(word: string) {
    return [...new Set(word)].map((char, index) => KeyboardCharModel.createFromParams(char, index + 1, false))
  },

  /** 0: the differences are few enough to be marked one by one; 1: the whole answer is marked as wrong. */
  checkCompareMode(segments: readonly DiffSegment[]) {
    const differences = segments.filter(([operation]) => operation !== 0)
    const added = differences.filter(([operation]) => operation === -1)
    const tooMany = segments.length > 7 || added.length > 2 || differences.length - added.length > 2
    return tooMany || differences.some(([, text]) => text.length > 1) ? 1 : 0
  },

  getLeveshteinDistance(first: string, second: string) {
    let above = Array.from({ length: first.length + 1 }, (_, column) => column)
    for (let row = 1; row <= second.length; row++) {
      const current = [row]
      for (let column = 1; column <= first.length; column++) {
        const diagonal = above[column - 1]
        current.push(
          first[column - 1] === second[row - 1] ? diagonal : 1 + Math.min(diagonal, above[column], current[column - 1]),
        )
      }
      above = current
    }
    return above[first.length]
  },
}

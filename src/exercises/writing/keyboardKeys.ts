import { DataFunctions } from '#/core/DataFunctions'
import { ExerciseFunctions } from '#/core/ExerciseFunctions'
import { KeyboardCharModel } from '#/core/records/KeyboardCharModel'

const LETTERS = [...'abcdefghijklmnopqrstuvwxyz']
/** Letters, not the signs that texts of all languages have. */
const OTHER_SCRIPT = /[\u0370-\u1dff\u2e80-\uffff]/
/** No other script has letters like these. A Latin "o" among Russian keys looks like the word's own. */
const UNMISTAKABLE = [...'bdfmtz']

/** The word's characters and some letters that it doesn't have, mixed. */
export function makeKeys(word: string): KeyboardCharModel[] {
  const keys = ExerciseFunctions.getCharsFromString(word)
  const others = (OTHER_SCRIPT.test(word) ? UNMISTAKABLE : LETTERS).filter((letter) => !word.includes(letter))
  const distractors = DataFunctions.shuffle(others)
    .slice(0, ExerciseFunctions.getDistractorCount(keys.length))
    .map((letter, index) => KeyboardCharModel.createFromParams(letter, keys.length + index + 1, false))
  return DataFunctions.shuffle([...keys, ...distractors])
}

/** Enough for the keys of `makeKeys`. */
export function countRows(word: string): number {
  const own = new Set(word.split('')).size
  return rowCount(own + ExerciseFunctions.getDistractorCount(own))
}

const rowCount = (keys: number) => (keys > 21 ? 4 : keys > 14 ? 3 : keys > 7 ? 2 : 1)

/** Rows of about equal length. */
export function rowsOf<Key>(keys: readonly Key[]): Key[][] {
  const count = rowCount(keys.length)
  const cut = (row: number) => Math.round((row * keys.length) / count)
  return Array.from({ length: count }, (_, row) => keys.slice(cut(row), cut(row + 1)))
}

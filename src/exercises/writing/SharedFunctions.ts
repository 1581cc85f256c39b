import { isUsualMailAddress } from '#/basics/isMailAddress'
import type { WordModel } from '#/core/records/WordModel'
import { alternativesOf, formsOf } from '#/core/textForms'

/** Six alternatives would have 720 orders. */
export const MOST_REORDERED = 5

function orders(items: readonly string[]): string[][] {
  if (items.length < 2) return [[...items]]
  return items.flatMap((first, place) => orders(items.filter((_, i) => i !== place)).map((rest) => [first, ...rest]))
}

/** French has a blank before a question mark. Neither needs to be written. */
function withoutQuestionMark(text: string): string[] {
  if (!/\s\?/.test(text)) return []
  const joined = text.replace(/(\w)\s(\W)/, '$1$2')
  return [
    text.replace(/\W*\s\?/g, ''),
    joined,
    text.replace(/(\W)\s(\W)/, '$1$2'),
    joined.replace(/(\W)\s(\W)/, '$1$2'),
    text.replace(/\s+\?/g, ''),
  ]
}

const isWritten = (text: string) => !!text.trim()

/** All that may be written for one alternative, itself first. */
export const answersFor = (alternative: string): string[] =>
  formsOf(alternative)
    .flatMap((form) => [form, ...withoutQuestionMark(form)])
    .filter(isWritten)

export const SharedFunctions = {
  /**
   * What may be written for a word as "die Jugendliche; der Jugendliche": one alternative or all of them, in any order.
   * Of more than `MOST_REORDERED` only the given order is listed. `text` is what is to be written in the word's place.
   */
  GET_TRANSLATION_ANSWERS(word: WordModel, text = word.getWord()): string[] {
    const alternatives = alternativesOf(text)
    const answers = [...alternatives]
    if (alternatives.length > MOST_REORDERED) answers.push(text)
    else if (alternatives.length > 1)
      answers.push(...orders(alternatives).map((order) => [...order.slice(0, -1), order.at(-1)?.trim()].join(';')))
    return [...answers, ...alternatives.flatMap((alternative) => answersFor(alternative).slice(1))].filter(isWritten)
  },

  VERIFY_MAIL: isUsualMailAddress,
}

import { isUsualMailAddress } from '#/basics/isMailAddress'
import type { WordModel } from '#/core/records/WordModel'

/** Six alternatives would have 720 orders. */
export const MOST_REORDERED = 5

function orders(items: readonly string[]): string[][] {
  if (items.length < 2) return [[...items]]
  return items.flatMap((first, place) => orders(items.filter((_, i) => i !== place)).map((rest) => [first, ...rest]))
}

function withoutBrackets(text: string): string {
  const shorter = text.replace(/\([^()\r\n]*\)/g, '')
  return shorter === text ? text : withoutBrackets(shorter)
}

/** The text without what a learner may leave out. */
function shorterForms(text: string): string[] {
  const forms: string[] = []
  const bare = withoutBrackets(text)
  if (bare !== text) forms.push(bare.trim(), bare.trim().replace(/ {2,}/g, ' '))
  if (/\s\?/.test(text)) {
    const joined = text.replace(/(\w)\s(\W)/, '$1$2')
    forms.push(
      text.replace(/\W*\s\?/g, ''),
      joined,
      text.replace(/(\W)\s(\W)/, '$1$2'),
      joined.replace(/(\W)\s(\W)/, '$1$2'),
      text.replace(/\s+\?/g, ''),
    )
  }
  return forms
}

export const SharedFunctions = {
  /**
   * What may be written for a word as "die Jugendliche; der Jugendliche": one alternative or all of them, in any order.
   * Of more than `MOST_REORDERED` only the given order is listed.
   */
  GET_TRANSLATION_ANSWERS(word: WordModel): string[] {
    const text = word.getWord()
    const alternatives = text.split(';')
    const answers = [...alternatives]
    if (alternatives.length > MOST_REORDERED) answers.push(text)
    else if (alternatives.length > 1)
      answers.push(...orders(alternatives).map((order) => [...order.slice(0, -1), order.at(-1)?.trim()].join(';')))
    return [...answers, ...answers.flatMap(shorterForms)].filter((answer) => answer.trim())
  },

  VERIFY_MAIL: isUsualMailAddress,
}

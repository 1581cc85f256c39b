import diff from 'fast-diff'
import { plainText } from '#/basics/plainText'
import type { DiffSegment } from '#/core/ExerciseFunctions'
import { alternativesOf } from '#/core/textForms'
import { answersFor } from './SharedFunctions'

const partsOf = (text: string) => alternativesOf(text).map(plainText)

/** Blanks around a separator don't count. */
export const normalise = (text: string) => partsOf(text).join(';')

export const withPlainApostrophes = (text: string) => text.replace(/[‘’ʼ´]/g, "'")

/** On the keys, a capital "I" and a small "l" look the same, and so do apostrophes. */
const lettersOf = (text: string) => withPlainApostrophes(text).replaceAll('I', 'l')

/** Whether each text is a form of another alternative, and none is missing. */
function areAll([first, ...others]: readonly string[], alternatives: readonly string[][]): boolean {
  if (first === undefined) return alternatives.length === 0
  return alternatives.some(
    (forms, place) =>
      forms.includes(first) &&
      areAll(
        others,
        alternatives.filter((_, other) => other !== place),
      ),
  )
}

/** Whether the text is one alternative of the solution, or all of them in any order. */
export function isAccepted(typed: string, solution: string): boolean {
  const given = partsOf(typed).filter(Boolean).map(lettersOf)
  const alternatives = alternativesOf(solution)
    .map((alternative) => answersFor(alternative).map(lettersOf))
    .filter((forms) => forms.length > 0)
  if (given.length === 1) return alternatives.some((forms) => forms.includes(given[0]))
  return given.length > 0 && areAll(given, alternatives)
}

/** The letter that comes next, none at the end. Undefined when no answer begins like that. */
export function findNextLetter(typed: string, solution: string): string | undefined {
  const answers = [plainText(solution), ...alternativesOf(solution).flatMap(answersFor)]
  const answer = answers.find((text) => lettersOf(text).startsWith(lettersOf(typed)))
  return answer && ([...answer.slice(typed.length)][0] ?? '')
}

export const compare = (typed: string, solution: string): readonly DiffSegment[] =>
  diff(normalise(typed), normalise(solution))

/** How a wrong text differs from the answer that it comes closest to; the earlier of two that are equally close. */
export function compareWithClosest(typed: string, [first = '', ...others]: readonly string[]) {
  return others.reduce(
    (closest, answer) => {
      const next = compare(typed, answer)
      return next.length < closest.length ? next : closest
    },
    compare(typed, first),
  )
}

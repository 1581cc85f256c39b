import diff from 'fast-diff'
import type { DiffSegment } from '#/core/ExerciseFunctions'
import { MOST_REORDERED } from './SharedFunctions'

/** Blanks around a separator don't count. */
export const normalise = (text: string) => text.replace(/\s*;\s*/g, ';')

const expected = (answer: string) => normalise(answer.trim())

/** On the keys, a capital "I" and a small "l" look the same. */
const lettersOf = (text: string) => text.replaceAll('I', 'l')

export const isSameText = (typed: string, solution: string) => lettersOf(typed) === lettersOf(solution)

function inOrder(text: string) {
  const parts = text.split(';')
  return parts.length > MOST_REORDERED ? parts.sort().join(';') : text
}

/** `typed` is normalised. */
export function isAccepted(typed: string, answers: readonly string[]) {
  const given = inOrder(lettersOf(typed))
  return answers.some((answer) => inOrder(lettersOf(expected(answer))) === given)
}

export const compare = (typed: string, solution: string): readonly DiffSegment[] => diff(typed, solution)

/** How a wrong text differs from the answer that it comes closest to; the earlier of two that are equally close. */
export function compareWithClosest(typed: string, [first = '', ...others]: readonly string[]) {
  return others.reduce(
    (closest, answer) => {
      const next = compare(typed, expected(answer))
      return next.length < closest.length ? next : closest
    },
    compare(typed, expected(first)),
  )
}

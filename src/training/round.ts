import type { WordModel } from '#/core/records/WordModel'

/** A round of words: each has to be answered without an error, in both passes of a new set. */
export interface Round {
  words: readonly WordModel[]
  isNewSet: boolean
  pass: 0 | 1
  /** The words of this pass. Those that were failed come again at its end. */
  data: readonly WordModel[]
  activeWordNumber: number
  /** Failed cards of this pass. */
  errors: number
  /** Words failed in either pass. */
  failedWords: ReadonlySet<number>
  /** Cards without an error, in both passes. */
  correctAnswers: number
  isFinished: boolean
}

export const startRound = (words: readonly WordModel[], isNewSet: boolean): Round => ({
  words,
  isNewSet,
  pass: 0,
  data: words,
  activeWordNumber: 0,
  errors: 0,
  failedWords: new Set(),
  correctAnswers: 0,
  isFinished: words.length === 0,
})

export const activeWord = ({ data, activeWordNumber }: Round): WordModel => data[activeWordNumber]

export function afterCard(round: Round, isFailed: boolean): Round {
  const { words, isNewSet, pass, data, activeWordNumber, errors } = round
  const word = activeWord(round)
  if (isFailed)
    return {
      ...round,
      data: [...data, word],
      activeWordNumber: activeWordNumber + 1,
      errors: errors + 1,
      failedWords: new Set(round.failedWords).add(word.getId()),
    }
  const next = { ...round, correctAnswers: round.correctAnswers + 1 }
  if (activeWordNumber + 1 < data.length) return { ...next, activeWordNumber: activeWordNumber + 1 }
  if (isNewSet && pass === 0) return { ...next, pass: 1, data: words, activeWordNumber: 0, errors: 0 }
  return { ...next, isFinished: true }
}

/** From 0 to 1, over both passes of a new set. */
export function progressOf({ isNewSet, pass, data, activeWordNumber, errors }: Round): number {
  const words = data.length - errors
  const [done, total] = isNewSet ? [pass * words, data.length + words] : [0, data.length]
  return (done + activeWordNumber + 1) / total
}

import type { WordModel } from '#/core/records/WordModel'

/** A round of words: each has to be answered without an error, in both passes of a new set. */
export interface Round {
  words: readonly WordModel[]
  isNewSet: boolean
  pass: 0 | 1
  /** The word of each card of this pass. A failed one gets another card at its end. */
  cards: readonly WordModel[]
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
  cards: words,
  activeWordNumber: 0,
  errors: 0,
  failedWords: new Set(),
  correctAnswers: 0,
  isFinished: words.length === 0,
})

export const activeWord = ({ cards, activeWordNumber }: Round): WordModel => cards[activeWordNumber]

export function afterCard(round: Round, isFailed: boolean): Round {
  const { words, isNewSet, pass, cards, activeWordNumber, errors } = round
  const word = activeWord(round)
  if (isFailed)
    return {
      ...round,
      cards: [...cards, word],
      activeWordNumber: activeWordNumber + 1,
      errors: errors + 1,
      failedWords: new Set(round.failedWords).add(word.getId()),
    }
  const next = { ...round, correctAnswers: round.correctAnswers + 1 }
  if (activeWordNumber + 1 < cards.length) return { ...next, activeWordNumber: activeWordNumber + 1 }
  if (isNewSet && pass === 0) return { ...next, pass: 1, cards: words, activeWordNumber: 0, errors: 0 }
  return { ...next, isFinished: true }
}

/** From 0 to 1, over both passes of a new set. */
export function progressOf({ isNewSet, pass, cards, activeWordNumber, errors }: Round): number {
  const words = cards.length - errors
  const [done, total] = isNewSet ? [pass * words, cards.length + words] : [0, cards.length]
  return (done + activeWordNumber + 1) / total
}

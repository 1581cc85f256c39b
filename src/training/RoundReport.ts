/** How far a round of words is. */
export interface RoundReport {
  /** The place of the card on screen, from 0. */
  activeWordNumber: number
  /** Failed cards of the current pass. */
  errors: number
  /** Cards without an error, in both passes. */
  correctAnswers: number
  /** What the course has gained by them: nothing by words that weren't due, or that were failed before. */
  gainedPoints: number
  /** 1 in the second pass of a new set. */
  pass: 0 | 1
}

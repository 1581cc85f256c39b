import type { Ref } from 'react'
import type { Exercise } from '#/exercises/cards/ExerciseContract'
import type { MatchQuestion } from '../questionSet'

/** What a match gives to its exercises. Each question gets a fresh one, which takes a single answer. */
export interface MatchExerciseContract extends MatchQuestion {
  ref?: Ref<Exercise>
  /** A placement test has less room for the card. */
  isTestMatch?: boolean
  /** Called at the moment of the answer. */
  correctAnswerFeedback(): void
  wrongAnswerFeedback(): void
  /** One of them is called once the card has left the screen. */
  correctAnswerGiven(): void
  wrongAnswerGiven(): void
}

import type { ChoiceProps } from '../cards/ExerciseContract'
import { useExerciseCard } from '../cards/useExerciseCard'
import type { AnswerGridProps } from './useAnswerGrid'

/** The card of an exercise with four options, and what its answer grid gets. */
export function useChoiceCard(exercise: ChoiceProps, failureId?: string) {
  const card = useExerciseCard(exercise, { failureId })
  const grid: AnswerGridProps = {
    activeWord: exercise.word,
    words: exercise.possibleAnswers,
    timeoutWhenWrong: exercise.timeoutWhenWrong,
    correctAnswerGiven: () => card.correctAnswerGiven(),
    wrongAnswerGiven: card.wrongAnswerGiven,
  }
  return { card, grid }
}

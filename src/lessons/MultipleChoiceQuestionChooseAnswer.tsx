import { ExerciseCard } from '#/exercises/cards/ExerciseCard'
import type { ChoiceProps } from '#/exercises/cards/ExerciseContract'
import { AnswerFourWords } from '#/exercises/choosing/AnswerFourWords'
import { QuestionText } from '#/exercises/choosing/QuestionText'
import { useChoiceCard } from '#/exercises/choosing/useChoiceCard'
import { ScreenMetrics } from '#/ui/ScreenMetrics'

const { vh } = ScreenMetrics.SafeAreaWithHeader

/** A question, which is the word's phrase, with four answers. */
export function MultipleChoiceQuestionChooseAnswer(exercise: ChoiceProps) {
  const { card, grid } = useChoiceCard(exercise)
  return (
    <ExerciseCard
      card={card}
      size="nosponsor"
      front={
        <>
          <QuestionText text={exercise.word.getPhrase()} size={6 * vh} />
          <AnswerFourWords {...grid} />
        </>
      }
    />
  )
}

import { ERROR_IDS } from '#/core/errorIds'
import { ExerciseCard } from '../cards/ExerciseCard'
import type { ChoiceProps } from '../cards/ExerciseContract'
import { AnswerFourImages } from './AnswerFourImages'
import { SoundQuestion } from './SoundQuestion'
import { useChoiceCard } from './useChoiceCard'

export function MultipleChoiceAudioChooseImage(exercise: ChoiceProps) {
  const { card, grid } = useChoiceCard(exercise, ERROR_IDS.MULTIPLECHOICEAUDIOCHOOSEIMAGE_CORRECT_ANDWER_GIVEN_01)
  return (
    <ExerciseCard
      card={card}
      size="nosponsor"
      front={
        <>
          <SoundQuestion card={card} audio="both" />
          <AnswerFourImages {...grid} language="motherlanguage" />
        </>
      }
    />
  )
}

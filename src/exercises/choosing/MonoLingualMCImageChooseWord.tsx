import { ERROR_IDS } from '#/core/errorIds'
import { ExerciseCard } from '../cards/ExerciseCard'
import type { ChoiceProps } from '../cards/ExerciseContract'
import { AnswerFourWords } from './AnswerFourWords'
import { PictureQuestion } from './PictureQuestion'
import { useChoiceCard } from './useChoiceCard'

export function MonoLingualMCImageChooseWord(exercise: ChoiceProps) {
  const { card, grid } = useChoiceCard(exercise, ERROR_IDS.MULTIPLECHOICEAUDIOCHOOSEIMAGE_CORRECT_ANDWER_GIVEN_01)
  const { word } = exercise
  return (
    <ExerciseCard
      card={card}
      monolingual
      size="nosponsor"
      front={
        <>
          <PictureQuestion word={word} text={word.getTranslationOrDefinition()} hasCaption={false} />
          <AnswerFourWords {...grid} />
        </>
      }
    />
  )
}

import { ERROR_IDS } from '#/core/errorIds'
import { ExerciseCard } from '../cards/ExerciseCard'
import type { ChoiceProps } from '../cards/ExerciseContract'
import { WordWithSentence } from '../cards/WordWithSentence'
import { PictureGrid } from './PictureGrid'
import { useChoiceCard } from './useChoiceCard'

export function MonoLingualMCWordChooseImage(exercise: ChoiceProps) {
  const { card, grid } = useChoiceCard(exercise, ERROR_IDS.MULTIPLECHOICEAUDIOCHOOSEIMAGE_CORRECT_ANDWER_GIVEN_01)
  const { word, colorPrimary } = exercise
  return (
    <ExerciseCard
      card={card}
      monolingual
      size="nosponsor"
      front={<PictureGrid question={<WordWithSentence word={word} colorPrimary={colorPrimary} />} grid={grid} />}
    />
  )
}

import { ERROR_IDS } from '#/core/errorIds'
import { ExerciseCard } from '../cards/ExerciseCard'
import type { ChoiceProps } from '../cards/ExerciseContract'
import { AnswerFourWords } from './AnswerFourWords'
import { SoundQuestion } from './SoundQuestion'
import { useChoiceCard } from './useChoiceCard'

export function MultipleChoiceAudioChooseWord(exercise: ChoiceProps) {
  const { card, grid } = useChoiceCard(exercise, ERROR_IDS.MULTIPLECHOICEAUDIOCHOOSEWORD_CORRECT_ANDWER_GIVEN_01)
  return (
    <ExerciseCard
      card={card}
      size="nosponsor"
      front={
        <>
          <SoundQuestion card={card} audio="word" />
          <AnswerFourWords {...grid} useJapaneseTransliterations={exercise.useJapaneseTransliterations} />
        </>
      }
    />
  )
}

import { ERROR_IDS } from '#/core/errorIds'
import type { ExerciseProps } from '../cards/ExerciseContract'
import { PictureQuestion } from '../choosing/PictureQuestion'
import { SmallSound } from '../choosing/SmallSound'
import { useWriting, wordRules } from './useWriting'
import { WritingCard } from './WritingCard'

export function TranslationImageAudio(exercise: ExerciseProps) {
  const writing = useWriting(exercise, wordRules(exercise), ERROR_IDS.TRANSLATIONIMAGEAUDIO_CORRECT_ANSWER_GIVEN_01)
  const { word } = exercise
  return (
    <WritingCard writing={writing}>
      <PictureQuestion word={word} text={word.getTranslationOrDefinition()} />
      <SmallSound card={writing.card} audio="word" />
    </WritingCard>
  )
}

import { ERROR_IDS } from '#/core/errorIds'
import type { ExerciseProps } from '../cards/ExerciseContract'
import { PictureQuestion } from '../choosing/PictureQuestion'
import { SmallSound } from '../choosing/SmallSound'
import { useWriting, wordRules } from './useWriting'
import { WritingCard } from './WritingCard'

export function WriteWordMonolingualAudioAndImage(exercise: ExerciseProps) {
  const { word } = exercise
  const writing = useWriting(exercise, wordRules({ word }), ERROR_IDS.TRANSLATIONIMAGEAUDIO_CORRECT_ANSWER_GIVEN_01)
  return (
    <WritingCard writing={writing} monolingual>
      <PictureQuestion word={word} text={word.getTranslationOrDefinition()} hasCaption={false} />
      <SmallSound card={writing.card} audio="word" />
    </WritingCard>
  )
}

import type { ExerciseProps } from '../cards/ExerciseContract'
import { PictureQuestion } from '../choosing/PictureQuestion'
import { useWriting, wordRules } from './useWriting'
import { WritingCard } from './WritingCard'

export function TranslationImage(exercise: ExerciseProps) {
  const writing = useWriting(exercise, wordRules(exercise))
  const { word } = exercise
  return (
    <WritingCard writing={writing}>
      <PictureQuestion word={word} text={word.getTranslation()} />
    </WritingCard>
  )
}

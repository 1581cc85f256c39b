import type { ExerciseProps } from '../cards/ExerciseContract'
import { SoundQuestion } from '../choosing/SoundQuestion'
import { useWriting, wordRules } from './useWriting'
import { WritingCard } from './WritingCard'

export function TranslationAudio(exercise: ExerciseProps) {
  const writing = useWriting(exercise, wordRules(exercise))
  return (
    <WritingCard writing={writing}>
      <SoundQuestion card={writing.card} audio="word" />
    </WritingCard>
  )
}

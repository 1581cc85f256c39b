import type { ChoiceProps } from '../cards/ExerciseContract'
import { MemoryGame } from './MemoryGame'

export const MonoLingualImageAudioMemory = (exercise: ChoiceProps) => (
  <MemoryGame {...exercise} cardType1="image" cardType2="audio" />
)

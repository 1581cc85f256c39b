import { ScreenMetrics } from '#/ui/ScreenMetrics'
import type { ExerciseProps } from '../cards/ExerciseContract'
import { QuestionText } from '../choosing/QuestionText'
import { useWriting, wordRules } from './useWriting'
import { WritingCard } from './WritingCard'

const { vw, vh } = ScreenMetrics.SafeAreaWithHeader

export function WriteWord(exercise: ExerciseProps) {
  const writing = useWriting(exercise, wordRules(exercise))
  const { word } = exercise
  const translation = word.getTranslationOrDefinition()
  const hasMeaning = !!translation && translation !== '-'
  return (
    <WritingCard writing={writing}>
      <QuestionText
        text={hasMeaning ? translation : word.getWord()}
        isMeaning={hasMeaning}
        size={5 * vh}
        width={70 * vw}
      />
    </WritingCard>
  )
}

import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { ExerciseCard } from '../cards/ExerciseCard'
import type { ChoiceProps } from '../cards/ExerciseContract'
import { AnswerFourWords } from './AnswerFourWords'
import { QuestionText } from './QuestionText'
import { useChoiceCard } from './useChoiceCard'

const { vh } = ScreenMetrics.SafeAreaWithHeader

export function MultipleChoiceTranslationChooseWord(exercise: ChoiceProps) {
  const { card, grid } = useChoiceCard(exercise)
  const { word, useJapaneseTransliterations } = exercise
  return (
    <ExerciseCard
      card={card}
      size="nosponsor"
      front={
        <>
          <QuestionText
            isMeaning
            text={word.getTranslationOrDefinition()}
            size={6 * vh}
            word={word}
            noteSize={4 * vh}
          />
          <AnswerFourWords {...grid} useJapaneseTransliterations={useJapaneseTransliterations} />
        </>
      }
    />
  )
}

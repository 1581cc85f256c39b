import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { ExerciseCard } from '../cards/ExerciseCard'
import type { ChoiceProps } from '../cards/ExerciseContract'
import { AnswerFourWords } from './AnswerFourWords'
import { QuestionText, Transliteration } from './QuestionText'
import { useChoiceCard } from './useChoiceCard'

const { vh } = ScreenMetrics.SafeAreaWithHeader

export function MultipleChoiceWordChooseTranslation(exercise: ChoiceProps) {
  const { card, grid } = useChoiceCard(exercise)
  const { word, useJapaneseTransliterations } = exercise
  return (
    <ExerciseCard
      card={card}
      size="nosponsor"
      front={
        <>
          <QuestionText text={word.getWord()} size={6 * vh} word={word} noteSize={4 * vh}>
            {useJapaneseTransliterations && (
              <Transliteration size={3 * vh}>{word.getWordTransliteration()}</Transliteration>
            )}
          </QuestionText>
          <AnswerFourWords {...grid} mode="translation" />
        </>
      }
    />
  )
}

import { ExerciseCard } from '../cards/ExerciseCard'
import type { ChoiceProps } from '../cards/ExerciseContract'
import { AnswerFourWords } from './AnswerFourWords'
import { PictureQuestion } from './PictureQuestion'
import { useChoiceCard } from './useChoiceCard'

export function MultipleChoiceImageChooseWord(exercise: ChoiceProps) {
  const { card, grid } = useChoiceCard(exercise)
  const { word, useJapaneseTransliterations } = exercise
  return (
    <ExerciseCard
      card={card}
      size="nosponsor"
      front={
        <>
          <PictureQuestion word={word} text={word.getTranslationOrDefinition()} />
          <AnswerFourWords {...grid} useJapaneseTransliterations={useJapaneseTransliterations} />
        </>
      }
    />
  )
}

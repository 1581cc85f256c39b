import { useState } from 'react'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { ColorHelper } from '#/ui/ColorHelper'
import { ExerciseCard } from '../cards/ExerciseCard'
import type { ChoiceProps } from '../cards/ExerciseContract'
import { useExerciseCard } from '../cards/useExerciseCard'
import { AnswerFourSounds } from './AnswerFourSounds'
import { PictureQuestion } from './PictureQuestion'

export function MultipleChoiceImageChooseSound(exercise: ChoiceProps) {
  const card = useExerciseCard(exercise)
  const { word, possibleAnswers, colorPrimary, logger } = exercise
  const [lockedAnswer, lockAnswer] = useState(-1)
  const [alreadyWrong, setAlreadyWrong] = useState<readonly number[]>([])
  const chosen = possibleAnswers[lockedAnswer]?.getId()
  const canConfirm = chosen !== undefined && !alreadyWrong.includes(chosen)

  function checkAnswer() {
    if (chosen === word.getId()) return card.correctAnswerGiven()
    setAlreadyWrong([...alreadyWrong, chosen])
    card.wrongAnswerGiven()
  }

  return (
    <ExerciseCard
      card={card}
      front={
        <>
          <PictureQuestion word={word} text={word.getTranslationOrDefinition()} />
          <AnswerFourSounds
            words={possibleAnswers}
            {...{ lockedAnswer, lockAnswer, alreadyWrong, colorPrimary, logger }}
          />
        </>
      }
      footer={
        <ButtonPrimary
          text={t('BUTTON__CONFIRM')}
          buttonPressed={checkAnswer}
          disabled={!canConfirm}
          colorPrimary={canConfirm ? colorPrimary : ColorHelper.lightenDarkenColor(colorPrimary, -35)}
        />
      }
    />
  )
}

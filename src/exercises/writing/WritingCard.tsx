import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { ExerciseCard } from '../cards/ExerciseCard'
import { useEnterKey } from '../cards/useEnterKey'
import { AnswerButtons } from './AnswerButtons'
import { heightOf, Keyboard } from './Keyboard'
import { EmptyRow, Solution, TypedAnswer } from './TypedAnswer'
import type { Writing } from './useWriting'

interface Props {
  writing: Writing
  monolingual?: boolean
  /** The solution stands beside every wrong answer. */
  alwaysShowsSolution?: boolean
  /** Beneath a wrong answer. */
  note?: ReactNode
  /** What is asked for. */
  children: ReactNode
}

/** A question, and beneath it the keyboard or what became of the answer. */
export function WritingCard({ writing, monolingual, alwaysShowsSolution, note, children }: Props) {
  const { card, keyboardRef, solution, mode, mistake, showSolution } = writing
  const isAnswered = mode === 'ANSWER'
  useEnterKey(
    () => (showSolution ? writing.correctAnswerGiven(true) : writing.showKeyboardHideWord()),
    isAnswered && !card.isSolved && !writing.isOver,
  )
  return (
    <ExerciseCard
      card={card}
      monolingual={monolingual}
      size="nosponsor"
      trainingSmall
      front={
        <>
          {children}
          <View style={[styles.answer, { minHeight: Math.max(32 * vh, heightOf(solution)) }]}>
            {isAnswered && (mistake?.answer ? <TypedAnswer {...mistake}>{note}</TypedAnswer> : <EmptyRow />)}
            {isAnswered && (showSolution || alwaysShowsSolution ? <Solution text={solution} /> : <EmptyRow />)}
          </View>
        </>
      }
      footer={
        isAnswered &&
        !writing.isOver &&
        (showSolution ? (
          <ButtonPrimary text={t('BUTTON__NEXT')} buttonPressed={() => writing.correctAnswerGiven(true)} />
        ) : (
          <AnswerButtons
            text={t('EXERCISES__RETRY')}
            buttonPressed={writing.showKeyboardHideWord}
            eyePressed={writing.revealSolution}
          />
        ))
      }
    >
      <Keyboard
        ref={keyboardRef}
        word={solution}
        enterPressed={writing.checkAnswer}
        showAnswerPressed={writing.showAnswerPressed}
      />
    </ExerciseCard>
  )
}

const { vh } = ScreenMetrics.SafeAreaWithHeader

const styles = StyleSheet.create({
  answer: { marginTop: StyleConstants.PADDING_SMALL, justifyContent: 'center' },
})

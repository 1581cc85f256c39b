import { useEffect, useRef, useState } from 'react'
import type { DiffSegment } from '#/core/ExerciseFunctions'
import { ERROR_IDS } from '#/core/errorIds'
import { useNewView } from '#/ui/secondTap'
import type { ExerciseProps } from '../cards/ExerciseContract'
import { useExerciseCard } from '../cards/useExerciseCard'
import { compare, compareWithClosest, isAccepted, normalise } from './answerCheck'
import type { KeyboardControls } from './Keyboard'
import { SharedFunctions } from './SharedFunctions'

export interface Mistake {
  answer: string
  compareResult: readonly DiffSegment[]
  /** Not a wrong answer yet: the host isn't told. */
  isForgiven?: boolean
}

interface Rules {
  /** The keyboard has its letters, and the eye button shows it. */
  solution: string
  /** Returns undefined for a right answer. */
  findMistake(typed: string): Mistake | undefined
}

/**
 * All alternatives of the word, or of its transliteration, are right. So is `inSentence`, the word's form in a sentence
 * that asks for it.
 */
export function wordRules(
  { word, useJapaneseTransliterations }: Pick<ExerciseProps, 'word' | 'useJapaneseTransliterations'>,
  inSentence = '',
): Rules {
  const solution = (useJapaneseTransliterations && word.getWordTransliteration()) || word.getWord()
  return {
    solution,
    findMistake(typed) {
      if (isAccepted(typed, solution) || isAccepted(typed, inSentence)) return
      const answers = SharedFunctions.GET_TRANSLATION_ANSWERS(word, solution)
      if (inSentence) answers.push(inSentence)
      return { answer: normalise(typed), compareResult: compareWithClosest(typed, answers) }
    },
  }
}

/** The steps of a writing exercise: typing, trying again, seeing the solution. A `WritingCard` shows them. */
export function useWriting(
  exercise: ExerciseProps,
  { solution, findMistake }: Rules,
  failureId = ERROR_IDS.TRANSLATIONAUDIO_CORRECT_ANDWER_GIVEN_01,
) {
  const keyboardRef = useRef<KeyboardControls>(null)
  const [mode, setMode] = useState<'INPUT' | 'ANSWER'>('INPUT')
  const [mistake, setMistake] = useState<Mistake>()
  const [showSolution, setShowSolution] = useState(false)
  useNewView(mode)
  useNewView(showSolution)
  const card = useExerciseCard(exercise, { cardSwipedIn: showKeyboardHideWord, failureId })
  /** Nothing is left to press: the host takes the card away. */
  const [isOver, setIsOver] = useState(false)
  const reading = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(reading.current), [])

  function showKeyboardHideWord() {
    setMode('INPUT')
    keyboardRef.current?.renderKeyboard(true)
    keyboardRef.current?.fadeKeyboardIn()
  }

  function correctAnswerGiven(revealed?: boolean) {
    setMistake(undefined)
    card.correctAnswerGiven(revealed)
  }

  function wrongAnswerGiven(made: Mistake) {
    setMistake(made)
    setMode('ANSWER')
    if (made.isForgiven) return
    if (!exercise.noFlipping) return card.wrongAnswerGiven()
    // The card leaves with the report, so the solution comes first.
    setShowSolution(true)
    setIsOver(true)
    reading.current = setTimeout(card.wrongAnswerGiven, exercise.timeoutWhenWrong)
  }

  return {
    card,
    keyboardRef,
    solution,
    mode,
    mistake,
    showSolution,
    isOver,
    showKeyboardHideWord,
    correctAnswerGiven,
    revealSolution: () => setShowSolution(true),

    checkAnswer(typed: string) {
      const made = findMistake(typed)
      if (made) wrongAnswerGiven(made)
      else correctAnswerGiven()
    },

    showAnswerPressed(typed: string) {
      const answer = normalise(typed)
      if (answer === normalise(solution)) return correctAnswerGiven(true)
      if (answer === '' && !exercise.noFlipping) {
        card.wrongAnswerGiven()
        return correctAnswerGiven(true)
      }
      setShowSolution(true)
      wrongAnswerGiven({ answer, compareResult: compare(answer, solution) })
    },
  }
}

export type Writing = ReturnType<typeof useWriting>

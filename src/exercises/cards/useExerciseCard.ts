import { useImperativeHandle, useRef, useState } from 'react'
import { useAutoplay } from '#/core/useUserSettings'
import type { AnimatableCard } from './AnimatableCard'
import type { AudioPlayControls } from './AudioPlay'
import type { CardBackControls } from './CardBack'
import type { ExerciseProps } from './ExerciseContract'

/** What an exercise adds to the steps of its card. */
interface Steps {
  /** The card has arrived, and the sound of its front starts if it may. */
  cardSwipedIn?(): void
  /** The card shows its back now; the front is gone. */
  cardFlipped?(): void
  /** From the right answer to the turn, in ms. */
  turnsAfter?: number
  /** Under which id a failure while a right answer is handled is logged. */
  failureId?: string
}

/**
 * The steps of a card with a back, the same for all exercises that have one: it comes in, is answered, turns, and
 * leaves with "Next" or by a drag. The exercise may report answers as often as it likes: after the first right one, the
 * host is told of no more. An `ExerciseCard` shows it.
 */
export function useExerciseCard(exercise: ExerciseProps, steps: Steps = {}) {
  const cardRef = useRef<AnimatableCard>(null)
  const cardBackRef = useRef<CardBackControls>(null)
  const audioPlayRef = useRef<AudioPlayControls>(null)
  const solved = useRef(false)
  const [isSolved, setIsSolved] = useState(false)
  const [isTurned, setIsTurned] = useState(false)
  const autoplay = useAutoplay()

  useImperativeHandle(exercise.ref, () => ({ swipeCardIn: () => cardRef.current?.swipeCardIn() }), [])

  /** A failing step must not leave the learner on a solved card. */
  function attempt(step: () => void) {
    try {
      step()
    } catch (error) {
      exercise.logger.logWarning(error, steps.failureId)
    }
  }

  return {
    exercise,
    cardRef,
    cardBackRef,
    /** For the sound that the front asks with: it plays when the card has arrived, and ends with the right answer. */
    audioPlayRef,
    isSolved,
    isTurned,

    correctAnswerGiven(revealed?: boolean) {
      if (solved.current) return
      solved.current = true
      setIsSolved(true)
      attempt(() => (revealed ? exercise.correctAnswerGiven?.(true) : exercise.correctAnswerGiven?.()))
      attempt(() => audioPlayRef.current?.releaseAudio())
      if (!exercise.noFlipping) setTimeout(() => cardRef.current?.flipCard(), steps.turnsAfter ?? 500)
    },

    wrongAnswerGiven() {
      if (!solved.current) exercise.wrongAnswerGiven?.()
    },

    cardSwipedIn() {
      if (autoplay) void audioPlayRef.current?.playWord()
      steps.cardSwipedIn?.()
    },

    cardFlipped() {
      setIsTurned(true)
      cardRef.current?.setMoveAvailable(true)
      if (autoplay) cardBackRef.current?.playWord()
      steps.cardFlipped?.()
    },

    next() {
      cardBackRef.current?.resetAudioContainerState()
      cardRef.current?.swipeCardOut()
    },

    cardSwipedOut() {
      setIsTurned(false)
      cardRef.current?.resetFlip()
      exercise.completed()
    },
  }
}

export type ExerciseCardCourse = ReturnType<typeof useExerciseCard>

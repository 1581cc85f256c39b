import { useImperativeHandle, useRef, useState } from 'react'
import { useStore } from '#/core/useStore'
import type { AnimatableCard } from '#/exercises/cards/AnimatableCard'
import type { MatchExerciseContract } from './MatchExerciseContract'

/** The steps of a card in a match: it comes in, takes one answer and leaves. Only then is the answer counted. */
export function useSingleAnswer(exercise: MatchExerciseContract) {
  const { logger } = useStore()
  const cardRef = useRef<AnimatableCard>(null)
  const answer = useRef<boolean>(undefined)
  const [isAnswered, setIsAnswered] = useState(false)
  useImperativeHandle(exercise.ref, () => ({ swipeCardIn: () => cardRef.current?.swipeCardIn() }), [])

  return {
    isAnswered,

    /** Takes the first answer. Returns false for later ones, which don't count. */
    take(isRight: boolean): boolean {
      if (answer.current !== undefined) return false
      answer.current = isRight
      setIsAnswered(true)
      return true
    },

    /** Runs `before`, and then moves the card out, even if that failed. */
    leave(before?: () => void, failureId?: string) {
      try {
        before?.()
      } catch (error) {
        logger.logWarning(error, failureId)
      }
      cardRef.current?.swipeCardOut()
    },

    card: {
      ref: cardRef,
      size: exercise.isTestMatch ? ('testmatch' as const) : ('match' as const),
      cardSwipedOut: () => (answer.current ? exercise.correctAnswerGiven() : exercise.wrongAnswerGiven()),
    },
  }
}

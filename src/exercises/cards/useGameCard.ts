import { useEffect, useImperativeHandle, useRef } from 'react'
import type { AnimatableCard } from './AnimatableCard'
import type { ExerciseProps } from './ExerciseContract'

/** From the last pair until the card leaves, in ms. */
const REST = 1500

/** The steps of a card without a back: it comes in, is played, and leaves by itself. Only then is the host told. */
export function useGameCard({ ref, correctAnswerGiven, completed }: ExerciseProps, isSolved: boolean) {
  const cardRef = useRef<AnimatableCard>(null)
  useImperativeHandle(ref, () => ({ swipeCardIn: () => cardRef.current?.swipeCardIn() }), [])
  useEffect(() => {
    if (!isSolved) return
    const timer = setTimeout(() => cardRef.current?.swipeCardOut(), REST)
    return () => clearTimeout(timer)
  }, [isSolved])
  return {
    cardRef,
    cardSwipedOut() {
      correctAnswerGiven?.()
      completed()
    },
  }
}

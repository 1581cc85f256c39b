import { useEffect, useRef } from 'react'
import { Animated } from 'react-native'
import type { WordModel } from '#/core/records/WordModel'
import { NATIVE_DRIVER } from '#/ui/nativeDriver'

export interface AnswerGridProps {
  /** The word that is asked for. The option with its id is the right one. */
  activeWord: WordModel
  /** In the order in which they are shown. */
  words: readonly WordModel[]
  /** Reported at each tap on the right option. */
  correctAnswerGiven(): void
  wrongAnswerGiven?(): void
  /** Called at once, also where the report of a wrong answer waits. */
  correctAnswerFeedback?(): void
  wrongAnswerFeedback?(): void
  /** Shows the right option for this long after a wrong choice, in ms. Without it the learner tries again. */
  timeoutWhenWrong?: number | null
}

const PAUSE_AFTER_REVEAL = 500

/** Judges what is chosen, and lights the right option up where a wrong choice ends the question. */
export function useAnswerGrid(grid: AnswerGridProps) {
  const light = useRef(new Animated.Value(0)).current
  const isRevealing = useRef(false)
  // The reveal reports to the latest props when it ends.
  const latest = useRef(grid)
  latest.current = grid

  useEffect(() => () => light.stopAnimation(), [light])

  function reveal(duration: number) {
    isRevealing.current = true
    const fade = (toValue: number) =>
      Animated.timing(light, { toValue, duration: duration / 2, useNativeDriver: NATIVE_DRIVER })
    Animated.sequence([fade(0.5), fade(0)]).start(({ finished }) => {
      if (!finished) return
      setTimeout(() => {
        isRevealing.current = false
      }, PAUSE_AFTER_REVEAL)
      latest.current.wrongAnswerGiven?.()
    })
  }

  return {
    light,
    isRight: (word: WordModel) => word.getId() === grid.activeWord.getId(),

    /** Returns what the option shows; undefined while the right one lights up. */
    choose(word: WordModel): 'right' | 'wrong' | undefined {
      const { activeWord, timeoutWhenWrong } = grid
      if (isRevealing.current) return
      if (word.getId() === activeWord.getId()) {
        grid.correctAnswerFeedback?.()
        grid.correctAnswerGiven()
        return 'right'
      }
      grid.wrongAnswerFeedback?.()
      if (timeoutWhenWrong) {
        reveal(timeoutWhenWrong)
        return
      }
      grid.wrongAnswerGiven?.()
      return 'wrong'
    },
  }
}

export type AnswerGrid = ReturnType<typeof useAnswerGrid>

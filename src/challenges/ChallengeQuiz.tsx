import { useRef } from 'react'
import { View } from 'react-native'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import type { ExerciseRound } from '#/lessons/ExerciseResult'
import { showFailure } from '#/ui/popups/showFailure'
import { useOnce } from '#/ui/useOnce'

/**
 * Plays a post's quiz on the screens of exercise lessons, and shows nothing itself. The learner gets the largest gain of
 * this visit: the points by which one attempt has beaten all before it.
 */
export function ChallengeQuiz({ navigation, route }: ScreenProps<'ChallengeQuiz'>) {
  const { logger } = useStore()
  const scoreImprovement = useRef(0)

  useOnce(() => {
    const { addScore, ...quiz } = route.params
    const leave = () => navigation.navigate('ChallengesTab')
    const play = () =>
      navigation.navigate('ChallengeExerciseComponent', {
        ...quiz,
        onCancel: leave,
        endOfRound,
        skipIntro: true,
        isQuiz: true,
      })
    const endOfRound = (round: ExerciseRound) => {
      scoreImprovement.current = Math.max(scoreImprovement.current, round.scoreImprovement)
      navigation.navigate('ChallengeExerciseResult', { ...round, redoExercise: play, finishExercise })
    }
    const finishExercise = async () => {
      try {
        await addScore(scoreImprovement.current)
      } catch (error) {
        logger.logWarning(error)
        showFailure(undefined, error)
      }
      leave()
    }
    play()
    // A swipe or the system's back button would end on this empty screen.
    let hasOpened = false
    const listeners = [
      navigation.addListener('blur', () => {
        hasOpened = true
      }),
      navigation.addListener('focus', () => hasOpened && leave()),
    ]
    return () => {
      for (const remove of listeners) remove()
    }
  })
  return <View />
}

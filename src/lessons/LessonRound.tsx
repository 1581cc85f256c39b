import { useEffect, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { AudioComponent, type AudioComponentControls } from '#/exercises/cards/AudioComponent'
import type { Exercise } from '#/exercises/cards/ExerciseContract'
import { vibrate } from '#/platform/device'
import { Header } from '#/ui/layout/Header'
import { StyleConstants } from '#/ui/StyleConstants'
import { useNewView } from '#/ui/secondTap'
import { useNoSwipe } from '#/ui/useNoSwipe'
import { useOnce } from '#/ui/useOnce'
import type { PreparedLesson } from './prepareLesson'

interface Props {
  lesson: PreparedLesson
  /** How many items it was written with. */
  fullLength: number
  course?: UserLanguageModel
  navigation: ScreenProps['navigation']
  onBack: () => void
  onEnd: (wrongAnswers: number) => void
}

/** Shows each exercise of a lesson once; the first answer ends it. */
export function LessonRound({ lesson, fullLength, course, navigation, onBack, onEnd }: Props) {
  const store = useStore()
  const { logger, colorPrimary } = store
  const [activeExerciseNumber, setActiveExerciseNumber] = useState(0)
  const exercise = useRef<Exercise>(null)
  const sounds = { right: useRef<AudioComponentControls>(null), wrong: useRef<AudioComponentControls>(null) }
  const wrongAnswers = useRef(0)
  const hasAnswer = useRef(false)
  const pause = useRef<ReturnType<typeof setTimeout>>(undefined)

  // A finger that drags a word from the screen's edge would throw the lesson away.
  useNoSwipe()
  useNewView(activeExerciseNumber)
  useOnce(() => () => clearTimeout(pause.current))
  useEffect(() => {
    const timer = setTimeout(() => exercise.current?.swipeCardIn(), activeExerciseNumber ? 0 : 100)
    return () => clearTimeout(timer)
  }, [activeExerciseNumber])

  function goOn() {
    const next = activeExerciseNumber + 1
    const isLast = next === lesson.exercises.length
    // Ignore further answers after the last one.
    hasAnswer.current = isLast
    setActiveExerciseNumber(next)
    if (isLast) onEnd(wrongAnswers.current)
  }
  function answer(isRight: boolean) {
    if (hasAnswer.current) return
    hasAnswer.current = true
    if (store.backgroundAudio && !store.silentMode) sounds[isRight ? 'right' : 'wrong'].current?.play(false, 0.2)
    if (!isRight) {
      if (store.vibration) vibrate()
      wrongAnswers.current++
    }
    pause.current = setTimeout(goOn, 200)
  }

  const active = lesson.exercises.at(activeExerciseNumber)
  const Component = active && lesson.find(active.type)
  const language = course?.getLanguage() ?? ''
  return (
    <View style={styles.screen}>
      <Header
        progress={Math.min(activeExerciseNumber + 1, lesson.exercises.length) / fullLength}
        onBack={onBack}
        colorPrimary={colorPrimary}
        sponsorRight={store.sponsor}
      />
      <View style={styles.area}>
        {Component && (
          <Component
            key={activeExerciseNumber}
            ref={exercise}
            {...lesson.mode}
            {...{ language, targetLanguage: language, title: course?.getTitle(), logger, navigation }}
            word={active.word}
            possibleAnswers={active.possibleAnswers}
            user={store.user}
            colorPrimary={colorPrimary}
            correctAnswerGiven={() => answer(true)}
            wrongAnswerGiven={() => answer(false)}
            completed={() => !hasAnswer.current && goOn()}
          />
        )}
      </View>
      <AudioComponent ref={sounds.right} soundfile="right_answer_4_correct_1.mp3" logger={logger} />
      <AudioComponent ref={sounds.wrong} soundfile="wrong_answer2.mp3" logger={logger} />
    </View>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: StyleConstants.COLORS.LIGHT_GREY_1 },
  area: { flex: 1, overflow: 'hidden' },
})

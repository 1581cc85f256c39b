import { useEffect, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useStore } from '#/core/useStore'
import { AnswerSounds, type AnswerSoundsControls } from '#/exercises/cards/AnswerSounds'
import type { Exercise } from '#/exercises/cards/ExerciseContract'
import { vibrate } from '#/platform/device'
import { StyleConstants } from '#/ui/StyleConstants'
import { useOnce } from '#/ui/useOnce'
import type { MatchQuestion } from '../questionSet'
import { matchExercises } from './matchExercises'
import { type QuestionCard, QuestionQueue } from './QuestionQueue'

interface Props {
  /** Read anew for each card. */
  matchWords: readonly MatchQuestion[]
  /** One of them is called for each card. */
  addScore?(): void
  addError?(): void
  /** All questions are answered. */
  onEnd?(): void
  isTestMatch?: boolean
}

/** Asks one question after the other. The parent counts the answers and unmounts it when time is up. */
export function MatchTraining(props: Props) {
  const store = useStore()
  const latest = useRef(props)
  latest.current = props
  const [queue] = useState(
    () =>
      new QuestionQueue(
        () => latest.current.matchWords,
        () => store.silentMode,
      ),
  )
  const [card, setCard] = useState<QuestionCard>()
  const exercise = useRef<Exercise>(null)
  const sounds = useRef<AnswerSoundsControls>(null)

  async function advance() {
    const next = await queue.next()
    setCard(next)
    if (!next) latest.current.onEnd?.()
  }
  useOnce(() => void advance())
  useEffect(() => {
    if (!card) return
    exercise.current?.swipeCardIn()
    queue.prepare()
  }, [card, queue])

  const Card = card && matchExercises[card.type]
  return (
    <View style={styles.area}>
      {Card && (
        <Card
          key={card.index}
          ref={exercise}
          {...card.question}
          isTestMatch={props.isTestMatch}
          correctAnswerFeedback={() => sounds.current?.right()}
          wrongAnswerFeedback={() => {
            sounds.current?.wrong()
            if (store.vibration) vibrate()
          }}
          correctAnswerGiven={() => {
            latest.current.addScore?.()
            void advance()
          }}
          wrongAnswerGiven={() => {
            sounds.current?.missed()
            latest.current.addError?.()
            void advance()
          }}
        />
      )}
      <AnswerSounds ref={sounds} />
    </View>
  )
}

const styles = StyleSheet.create({
  // Cards wait beside the screen.
  area: { flex: 1, overflow: 'hidden', backgroundColor: StyleConstants.COLORS.LIGHT_GREY_2 },
})

import { useEffect, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useStore } from '#/core/useStore'
import { AudioComponent, type AudioComponentControls } from '#/exercises/cards/AudioComponent'
import type { Exercise } from '#/exercises/cards/ExerciseContract'
import { vibrate } from '#/platform/device'
import { StyleConstants } from '#/ui/StyleConstants'
import type { MatchQuestion } from '../questionSet'
import { matchExercises } from './matchExercises'
import { type QuestionCard, QuestionQueue } from './QuestionQueue'

interface Props {
  /** Read anew for each card. */
  matchWords: readonly MatchQuestion[]
  /** One of them comes for each card. */
  addScore?(): void
  addError?(): void
  isTestMatch?: boolean
}

const soundfiles = {
  right: 'right_answer_4_correct_1.mp3',
  rightAgain: 'right_answer_4_correct_2.mp3',
  wrong: 'wrong_answer2.mp3',
} as const
type SoundName = keyof typeof soundfiles

/** Asks one question after the other. Who shows it counts the answers and takes it away when the time is over. */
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
  const sounds = useRef<Partial<Record<SoundName, AudioComponentControls | null>>>({})
  const correctAnswerCounter = useRef(0)

  const advance = () => void queue.next().then(setCard)
  // biome-ignore lint/correctness/useExhaustiveDependencies: only the first card comes by itself
  useEffect(advance, [])
  useEffect(() => {
    if (!card) return
    exercise.current?.swipeCardIn()
    queue.prepare()
  }, [card, queue])

  function play(name: SoundName) {
    if (store.backgroundAudio && !store.silentMode) sounds.current[name]?.play(false, 0.2)
  }

  const Card = card && matchExercises[card.type]
  return (
    <View style={styles.area}>
      {Card && (
        <Card
          key={card.index}
          ref={exercise}
          {...card.question}
          isTestMatch={props.isTestMatch}
          correctAnswerFeedback={() => play(correctAnswerCounter.current++ ? 'rightAgain' : 'right')}
          wrongAnswerFeedback={() => {
            play('wrong')
            if (store.vibration) vibrate()
          }}
          correctAnswerGiven={() => {
            latest.current.addScore?.()
            advance()
          }}
          wrongAnswerGiven={() => {
            correctAnswerCounter.current = 0
            latest.current.addError?.()
            advance()
          }}
        />
      )}
      {(Object.keys(soundfiles) as SoundName[]).map((name) => (
        <AudioComponent
          key={name}
          ref={(controls) => {
            sounds.current[name] = controls
          }}
          soundfile={soundfiles[name]}
          logger={store.logger}
        />
      ))}
    </View>
  )
}

const styles = StyleSheet.create({
  // Cards wait beside the screen.
  area: { flex: 1, overflow: 'hidden', backgroundColor: StyleConstants.COLORS.LIGHT_GREY_2 },
})

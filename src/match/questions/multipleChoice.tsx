import { type ReactNode, useRef } from 'react'
import { Platform, StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import type { WordModel } from '#/core/records/WordModel'
import { useStore } from '#/core/useStore'
import { AnimatableCard } from '#/exercises/cards/AnimatableCard'
import { AudioPlay, type AudioPlayControls } from '#/exercises/cards/AudioPlay'
import { AnswerFourImages } from '#/exercises/choosing/AnswerFourImages'
import { AnswerFourWords } from '#/exercises/choosing/AnswerFourWords'
import { PictureQuestion } from '#/exercises/choosing/PictureQuestion'
import { QuestionText, Transliteration } from '#/exercises/choosing/QuestionText'
import type { AnswerGridProps } from '#/exercises/choosing/useAnswerGrid'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import type { MatchExerciseContract } from './MatchExerciseContract'
import { useSingleAnswer } from './useSingleAnswer'

interface ChoiceProps {
  exercise: MatchExerciseContract
  /** Begins the ids under which failures are logged. */
  logName?: string
  /** The diameter of the button that asks by ear. Without it, `question` asks. */
  soundSize?: number
  question?: ReactNode
  answers(grid: AnswerGridProps): ReactNode
}

/** A question and four answers. A wrong choice shows the right one before the card leaves. */
function ChoiceCard({
  exercise,
  logName = 'MULTIPLECHOICEIMAGECHOOSEWORD',
  soundSize,
  question,
  answers,
}: ChoiceProps) {
  const { word, possibleAnswers } = exercise
  const { colorPrimary, logger } = useStore()
  const { card, take, leave, isAnswered } = useSingleAnswer(exercise)
  const sound = useRef<AudioPlayControls>(null)
  const stopSound = () => sound.current?.releaseAudio()

  // The grid reports every tap, also those on a card that is leaving.
  const grid: AnswerGridProps = {
    activeWord: word,
    words: possibleAnswers,
    timeoutWhenWrong: AppConfig.DUZUDUVER_TIMEOUT_WHEN_WRONG,
    correctAnswerFeedback: () => take(true) && exercise.correctAnswerFeedback(),
    wrongAnswerFeedback: () => take(false) && exercise.wrongAnswerFeedback(),
    correctAnswerGiven: () => report('CORRECT'),
    wrongAnswerGiven: () => report('WRONG'),
  }
  const report = (outcome: string) => leave(stopSound, `${logName}_${outcome}_ANSWER_GIVEN_01`)

  return (
    <AnimatableCard
      {...card}
      cardSwipedIn={() => void sound.current?.playWord()}
      front={
        <View style={[styles.front, isAnswered && styles.answered]}>
          {soundSize ? (
            <View style={styles.sound}>
              <AudioPlay ref={sound} word={word} audio="both" size={soundSize} color={colorPrimary} logger={logger} />
            </View>
          ) : (
            question
          )}
          {answers(grid)}
        </View>
      }
    />
  )
}

const WordQuestion = ({ word }: { word: WordModel }) => (
  <QuestionText text={word.getWord()} size={WORD_SIZE}>
    <Transliteration size={FONT_SIZES_REDESIGN.EXCERCISE}>{word.getWordTransliteration()}</Transliteration>
  </QuestionText>
)

const isTransliterated = ({ word }: MatchExerciseContract) => !!word.getWordTransliteration()

export const MultipleChoiceWordChooseImage = (exercise: MatchExerciseContract) => (
  <ChoiceCard
    exercise={exercise}
    logName="MULTIPLECHOICEWORDCHOOSEIMAGE"
    question={<WordQuestion word={exercise.word} />}
    answers={(grid) => <AnswerFourImages {...grid} />}
  />
)

export const MultipleChoiceImageChooseWord = (exercise: MatchExerciseContract) => (
  <ChoiceCard
    exercise={exercise}
    question={<PictureQuestion word={exercise.word} text={exercise.word.getTranslationOrDefinition()} />}
    answers={(grid) => (
      <AnswerFourWords
        {...grid}
        isTestMatch={exercise.isTestMatch}
        useJapaneseTransliterations={isTransliterated(exercise)}
      />
    )}
  />
)

export const MultipleChoiceAudioChooseImage = (exercise: MatchExerciseContract) => (
  <ChoiceCard
    exercise={exercise}
    logName="MULTIPLECHOICEAUDIOCHOOSEIMAGE"
    soundSize={Math.min(250, 15 * SafeArea.vh)}
    answers={(grid) => <AnswerFourImages {...grid} isTestMatch={exercise.isTestMatch} />}
  />
)

export const MultipleChoiceAudioChooseWord = (exercise: MatchExerciseContract) => (
  <ChoiceCard
    exercise={exercise}
    logName="MULTIPLECHOICEAUDIOCHOOSEWORD"
    soundSize={Math.min(250, 18 * SafeArea.vh)}
    answers={(grid) => <AnswerFourWords {...grid} useJapaneseTransliterations={isTransliterated(exercise)} />}
  />
)

export const MultipleChoiceWordChooseTranslation = (exercise: MatchExerciseContract) => (
  <ChoiceCard
    exercise={exercise}
    question={<WordQuestion word={exercise.word} />}
    answers={(grid) => <AnswerFourWords {...grid} mode="translation" isTestMatch={exercise.isTestMatch} />}
  />
)

export function MultipleChoiceTranslationChooseWord(exercise: MatchExerciseContract) {
  const text = exercise.word.getTranslationOrDefinition()
  return (
    <ChoiceCard
      exercise={exercise}
      // A question makes its long texts smaller by a third.
      question={<QuestionText isMeaning text={text} size={(text.length > 45 ? 4.5 : 4) * SafeAreaWithHeader.vh} />}
      answers={(grid) => <AnswerFourWords {...grid} useJapaneseTransliterations={isTransliterated(exercise)} />}
    />
  )
}

const { SafeArea, SafeAreaWithHeader } = ScreenMetrics
const { FONT_SIZES_REDESIGN } = StyleConstants
const WORD_SIZE = Platform.OS === 'ios' ? 40 : 32

const styles = StyleSheet.create({
  front: { flex: 1, alignSelf: 'stretch', alignItems: 'center' },
  answered: { pointerEvents: 'none' },
  sound: { flex: 1, alignItems: 'center', justifyContent: 'center' },
})

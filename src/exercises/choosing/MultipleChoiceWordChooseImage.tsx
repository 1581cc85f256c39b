import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { plainSentence } from '../cards/cutSentence'
import { ExerciseCard } from '../cards/ExerciseCard'
import type { ChoiceProps } from '../cards/ExerciseContract'
import { AnswerFourImages } from './AnswerFourImages'
import { QuestionSentence, QuestionText, Transliteration } from './QuestionText'
import { useChoiceCard } from './useChoiceCard'

interface Props extends ChoiceProps {
  /** Asks in the learner's language and names the pictures in the course's: a first look at the word. */
  isIntroduction?: boolean
}

const isShort = ScreenMetrics.SafeAreaWithHeader.vh < 7

export function MultipleChoiceWordChooseImage({ isIntroduction, ...exercise }: Props) {
  const { card, grid } = useChoiceCard(exercise)
  const { word, useJapaneseTransliterations } = exercise
  const isTight = useJapaneseTransliterations && isShort
  const hasSentence = !!word.getPhrase()
  const sentence = isIntroduction ? word.getPhraseTranslation() : word.getPhrase()
  return (
    <ExerciseCard
      card={card}
      size="nosponsor"
      front={
        <>
          <QuestionText
            text={isIntroduction ? word.getTranslationOrDefinition() : word.getWord()}
            isMeaning={isIntroduction}
            size={isTight ? 32 : 40}
            word={word}
            noteSize={32}
          >
            {useJapaneseTransliterations && (
              <Transliteration size={isShort ? 16 : 18}>{word.getWordTransliteration()}</Transliteration>
            )}
            {hasSentence && (
              <QuestionSentence isMeaning={isIntroduction} size={isTight ? 16 : 20}>
                {plainSentence(sentence)}
              </QuestionSentence>
            )}
            {hasSentence && useJapaneseTransliterations && (
              <Transliteration size={isShort ? 14 : 16}>{word.getPhraseTransliteration()}</Transliteration>
            )}
          </QuestionText>
          <AnswerFourImages {...grid} isIntroduction={isIntroduction} />
        </>
      }
    />
  )
}

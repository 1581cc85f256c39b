import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { t } from '#/texts/texts'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import type { ExerciseProps } from '../cards/ExerciseContract'
import { PictureQuestion } from '../choosing/PictureQuestion'
import { compare, isAccepted, normalise } from './answerCheck'
import { GappedSentence } from './GappedSentence'
import { type Mistake, useWriting } from './useWriting'
import { WritingCard } from './WritingCard'

/** Asks for the form of the word that fits its sentence. */
export function TranslationSentence(exercise: ExerciseProps) {
  const { word, useJapaneseTransliterations } = exercise
  const solution =
    (useJapaneseTransliterations && word.getWordTransliteration()) || word.getPhraseWord() || word.getWord()
  const [isOtherFormNeeded, setOtherFormNeeded] = useState(false)

  function findMistake(typed: string): Mistake | undefined {
    if (isAccepted(typed, solution)) return
    const answer = normalise(typed)
    if (!isAccepted(typed, word.getWord())) return { answer, compareResult: compare(answer, solution) }
    // The note also stays under later mistakes.
    setOtherFormNeeded(true)
    return { answer, compareResult: compare(answer, word.getPhraseWord()), isForgiven: true }
  }

  const writing = useWriting(exercise, { solution, findMistake })
  const grammar = word.getLinguistikContext()
  return (
    <WritingCard
      writing={writing}
      note={
        isOtherFormNeeded && (
          <FixedText style={styles.note}>
            {grammar
              ? t('MESSAGE_EXERCISE_TRANSLATION_SENTENCE__OTHER_FORM_REQUIRED_USE_X', { grammar })
              : t('MESSAGE_EXERCISE_TRANSLATION_SENTENCE__OTHER_FORM_REQUIRED')}
          </FixedText>
        )
      }
    >
      <PictureQuestion word={word} text={word.getPhraseTranslation() || word.getTranslation()} />
      <GappedSentence word={word} isFilled={writing.mode === 'ANSWER'} />
    </WritingCard>
  )
}

const { vh } = ScreenMetrics.SafeAreaWithHeader
const { COLORS, FONT_FAMILIES, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  note: {
    marginTop: PADDING_SMALL,
    textAlign: 'center',
    fontFamily: FONT_FAMILIES.NORMAL,
    fontSize: Math.max(12, 2 * vh),
    color: COLORS.GRAY_700,
  },
})

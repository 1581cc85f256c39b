import { StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import { ERROR_IDS } from '#/core/errorIds'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import type { ExerciseProps } from '../cards/ExerciseContract'
import { PictureQuestion } from '../choosing/PictureQuestion'
import { SmallSound } from '../choosing/SmallSound'
import { GappedSentence } from './GappedSentence'
import { useWriting, wordRules } from './useWriting'
import { WritingCard } from './WritingCard'

const { TINY, SMALL } = AppConfig.SCREEN_SIZES

/** Asks for the word; the form that the sentence has of it is right, too. */
export function WriteWordSentenceMonolingualAudioImage(exercise: ExerciseProps) {
  const { word } = exercise
  const writing = useWriting(
    exercise,
    wordRules({ word }, word.getPhraseWord() ?? ''),
    ERROR_IDS.TRANSLATIONIMAGEAUDIO_CORRECT_ANSWER_GIVEN_01,
  )
  const displaySize = ScreenMetrics.getDisplaySize()
  const isSmall = displaySize === TINY || displaySize === SMALL
  return (
    <WritingCard writing={writing} monolingual>
      <View style={{ flex: 1 }}>
        <PictureQuestion word={word} text="" hasCaption={false} />
        <View style={isSmall && styles.floating}>
          <SmallSound card={writing.card} audio={word.getSoundfileSentence() ? 'sentence' : 'word'} />
        </View>
      </View>
      <View style={isSmall && { marginTop: 3 * vh }}>
        <GappedSentence word={word} isFilled={writing.mode === 'ANSWER'} isEmphasised />
      </View>
    </WritingCard>
  )
}

const { vh } = ScreenMetrics.SafeAreaWithHeader

const styles = StyleSheet.create({
  floating: { position: 'absolute', bottom: 0, alignSelf: 'center' },
})

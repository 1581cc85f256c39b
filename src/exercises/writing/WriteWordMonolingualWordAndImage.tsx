import { View } from 'react-native'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import type { ExerciseProps } from '../cards/ExerciseContract'
import { PictureQuestion } from '../choosing/PictureQuestion'
import { QuestionText } from '../choosing/QuestionText'
import { useWriting, wordRules } from './useWriting'
import { WritingCard } from './WritingCard'

const { vw, vh } = ScreenMetrics.SafeAreaWithHeader

/** The learner copies the word. */
export function WriteWordMonolingualWordAndImage(exercise: ExerciseProps) {
  const { word } = exercise
  const writing = useWriting(exercise, wordRules({ word }))
  return (
    <WritingCard writing={writing} monolingual alwaysShowsSolution>
      {!!word.getPicture() && (
        <View style={{ flex: 4 }}>
          <PictureQuestion word={word} text="" hasCaption={false} />
        </View>
      )}
      {/* Beside a high keyboard little room is left, and the word comes first. */}
      <View style={{ flex: 1, minHeight: word.getWord().length > 20 ? 72 : 48 }}>
        <QuestionText text={word.getWord()} size={5 * vh} width={70 * vw} />
      </View>
    </WritingCard>
  )
}

import { StyleSheet, View } from 'react-native'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { AudioPlay } from '../cards/AudioPlay'
import type { ExerciseCardCourse } from '../cards/useExerciseCard'

const { vh } = ScreenMetrics.SafeAreaWithHeader

/** Asks by ear; the word can also be heard slowly. */
export function SoundQuestion({ card, audio }: { card: ExerciseCardCourse; audio: 'word' | 'both' }) {
  const { word, colorPrimary: color, logger } = card.exercise
  return (
    <View style={styles.row}>
      <AudioPlay ref={card.audioPlayRef} {...{ word, color, logger, audio }} size={20 * vh} />
      <AudioPlay {...{ word, color, logger }} audio="word" type="slow" size={15 * vh} />
    </View>
  )
}

const styles = StyleSheet.create({
  row: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: StyleConstants.PADDING_LARGE,
  },
})

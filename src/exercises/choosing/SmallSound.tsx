import { StyleSheet, View } from 'react-native'
import { StyleConstants } from '#/ui/StyleConstants'
import { AudioPlay } from '../cards/AudioPlay'
import type { ExerciseCardCourse } from '../cards/useExerciseCard'
import { soundsOf } from '../cards/wordFiles'

interface Props {
  card: ExerciseCardCourse
  audio: 'word' | 'sentence'
}

/** A sound that goes with a picture, for words that have one. */
export function SmallSound({ card, audio }: Props) {
  const { word, colorPrimary, logger } = card.exercise
  if (!soundsOf(word, audio)[0]) return null
  return (
    <View style={styles.row}>
      <AudioPlay
        ref={card.audioPlayRef}
        word={word}
        audio={audio}
        isSmall
        size={60}
        color={colorPrimary}
        logger={logger}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  row: { height: 60, marginTop: StyleConstants.PADDING_SMALL, alignItems: 'center' },
})

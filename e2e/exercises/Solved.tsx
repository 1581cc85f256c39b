import { StyleSheet } from 'react-native'
import { AudioPlay } from '#/exercises/cards/AudioPlay'
import { ExerciseCard } from '#/exercises/cards/ExerciseCard'
import type { ExerciseProps } from '#/exercises/cards/ExerciseContract'
import { useExerciseCard } from '#/exercises/cards/useExerciseCard'
import { Button } from '#/ui/buttons/Button'
import { BoldText } from '#/ui/texts/BoldText'

/** The simplest exercise: it is solved by a touch. For looking at what all cards with a back have in common. */
export function Solved({ monolingual, ...exercise }: ExerciseProps & { monolingual?: boolean }) {
  const card = useExerciseCard(exercise)

  const { word, colorPrimary, logger } = exercise
  return (
    <ExerciseCard
      card={card}
      monolingual={monolingual}
      size="nosponsor"
      front={
        <>
          <AudioPlay ref={card.audioPlayRef} word={word} audio="both" size={140} color={colorPrimary} logger={logger} />
          <AudioPlay word={word} audio="word" type="slow" size={100} color={colorPrimary} logger={logger} />
          <AudioPlay word={word} audio="word" isSmall size={60} color={colorPrimary} logger={logger} />
          <Button onPress={() => card.wrongAnswerGiven()} style={styles.button}>
            <BoldText text="Wrong" />
          </Button>
          <Button onPress={() => card.correctAnswerGiven()} style={styles.button}>
            <BoldText text="Right" />
          </Button>
        </>
      }
    />
  )
}

const styles = StyleSheet.create({ button: { height: 60 } })

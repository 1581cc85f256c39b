import { ERROR_IDS } from '#/core/errorIds'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { AudioPlay } from '../cards/AudioPlay'
import { ExerciseCard } from '../cards/ExerciseCard'
import type { ChoiceProps } from '../cards/ExerciseContract'
import { PictureGrid } from './PictureGrid'
import { useChoiceCard } from './useChoiceCard'

const { vh } = ScreenMetrics.SafeAreaWithHeader

export function MonoLingualMCAudioChooseImage(exercise: ChoiceProps) {
  const { card, grid } = useChoiceCard(exercise, ERROR_IDS.MULTIPLECHOICEAUDIOCHOOSEIMAGE_CORRECT_ANDWER_GIVEN_01)
  const { word, colorPrimary, logger } = exercise
  return (
    <ExerciseCard
      card={card}
      monolingual
      size="nosponsor"
      front={
        <PictureGrid
          question={
            <AudioPlay
              ref={card.audioPlayRef}
              word={word}
              audio={word.getSoundfileSentence() ? 'sentence' : 'word'}
              size={15 * vh}
              color={colorPrimary}
              logger={logger}
            />
          }
          grid={grid}
        />
      }
    />
  )
}

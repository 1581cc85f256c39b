import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { bestEffort } from '#/core/bestEffort'
import { DataFunctions } from '#/core/DataFunctions'
import { ERROR_IDS } from '#/core/errorIds'
import type { MemoryCardType } from '#/core/records/MemoryCardObjectModel'
import type { WordModel } from '#/core/records/WordModel'
import { loadSound } from '#/platform/sound'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import type { PlaybackReports } from '#/ui/sound/Playback'
import { usePlayback } from '#/ui/sound/usePlayback'
import { AnimatableCard } from '../cards/AnimatableCard'
import type { ChoiceProps } from '../cards/ExerciseContract'
import { useGameCard } from '../cards/useGameCard'
import { soundsOf } from '../cards/wordFiles'
import { CARD_SIZE, MemoryCard } from './MemoryCard'
import { isFaceUp, type MemoryBoard, turnCard } from './memoryBoard'

interface Props extends ChoiceProps {
  /** Every word has a card of each kind. */
  cardType1: MemoryCardType
  cardType2: MemoryCardType
}

const REPORTS: PlaybackReports = {
  loading: [ERROR_IDS.AUDIOCONTAINER_PLAY_WORD_01, ERROR_IDS.AUDIOCONTAINER_PLAY_WORD_01],
  decoding: [ERROR_IDS.AUDIOCONTAINER_PLAY_WORD_05],
}

/** From the second card of a pair until the pair shows that it is found, in ms. */
const FOUND_AFTER = 800
/** How long two different cards are shown at least, so that both can be taken in. */
const SHORT_LOOK = 1000

/** Cards lie face down, two for each word. The learner turns two at a time and keeps those that belong together. */
export function MemoryGame(exercise: Props) {
  const { possibleAnswers, colorPrimary, logger } = exercise
  const [cards] = useState(() =>
    DataFunctions.getMemoryCardContents(possibleAnswers, exercise.cardType1, exercise.cardType2),
  )
  const [board, setBoard] = useState<MemoryBoard>({ turned: [], found: [] })
  /** The pairs that show that they are found. */
  const [shown, setShown] = useState<number[]>([])
  const game = useGameCard(exercise, shown.length === possibleAnswers.length)
  const [playing, setPlaying] = useState<{ place: number; duration: number }>()
  const playback = usePlayback(logger, REPORTS, stop)

  function stop() {
    playback.stop()
    setPlaying(undefined)
  }

  function play(place: number) {
    const wasPlaying = playing?.place === place
    stop()
    if (wasPlaying) return
    void playback.play(soundsOf(cards[place].getWord(), 'word'), {
      onStart: (duration) => setPlaying({ place, duration }),
      onEnd: () => setPlaying(undefined),
    })
  }

  /** Two different cards stay as long as the second one's word takes to say. */
  async function turnBack(word: WordModel) {
    const measure = async () => {
      const [address] = soundsOf(word, 'word')
      if (!address) return 0
      const sound = await loadSound(address)
      sound.release()
      return sound.duration
    }
    const length = (await bestEffort(logger, measure, SHORT_LOOK)) ?? 0
    setTimeout(() => setBoard(({ found }) => ({ turned: [], found })), Math.max(SHORT_LOOK, length))
  }

  function touch(place: number) {
    const card = cards[place]
    const hasSound = card.getType() === 'audio'
    const next = turnCard(cards, board, place)
    if (next === board) {
      if (hasSound && isFaceUp(cards, board, place)) play(place)
      return
    }
    setBoard(next)
    if (hasSound) play(place)
    if (next.found !== board.found) setTimeout(() => setShown((pairs) => [...pairs, card.getPairId()]), FOUND_AFTER)
    if (next.turned.length === 2) {
      if (!hasSound) stop()
      void turnBack(card.getWord())
    }
  }

  return (
    <AnimatableCard
      ref={game.cardRef}
      size="nosponsor"
      cardSwipedOut={game.cardSwipedOut}
      front={
        <View style={styles.board}>
          {cards.map((card, place) => (
            <MemoryCard
              key={card.getId()}
              card={card}
              position={place}
              isFaceUp={isFaceUp(cards, board, place)}
              success={shown.includes(card.getPairId())}
              playingFor={playing?.place === place ? playing.duration : undefined}
              colorPrimary={colorPrimary}
              onPress={() => touch(place)}
            />
          ))}
        </View>
      }
    />
  )
}

const { vw, vh } = ScreenMetrics.SafeAreaWithHeader
const ROWS = Math.ceil(8 / Math.floor((90 * vw) / CARD_SIZE))
const SPARE = Math.floor((100 * vh - 2 * StyleConstants.HORIZONTAL_PADDING - ROWS * CARD_SIZE) / 6)

const styles = StyleSheet.create({
  board: {
    flex: 1,
    width: 94 * vw,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignContent: 'center',
    justifyContent: 'center',
    marginBottom: SPARE > 20 ? SPARE : 0,
  },
})

import { useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { DataFunctions } from '#/core/DataFunctions'
import { useUserSettings } from '#/core/useUserSettings'
import { isLayoutRightToLeft, vibrate } from '#/platform/device'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { AnimatableCard } from '../cards/AnimatableCard'
import { AudioComponent, type AudioComponentControls } from '../cards/AudioComponent'
import type { ChoiceProps, HintProps } from '../cards/ExerciseContract'
import { useGameCard } from '../cards/useGameCard'
import { DRAG_CARD, DragComponent } from './DragComponent'
import { DragHint, type DragHintControls } from './DragHint'
import { DropZone } from './DropZone'
import { type Point, ZONES_TOP, zoneAt } from './dropZones'
import { useKeyboardDrag } from './useKeyboardDrag'

export interface MatchProps extends ChoiceProps, HintProps {
  monolingual?: boolean
}

/**
 * Four words to drag onto their pictures. A wrong pair is seen and heard, but costs nothing: the host hears of the card
 * only once it has left.
 */
export function DragAndDropMatch(exercise: MatchProps) {
  const { possibleAnswers, colorPrimary, logger, monolingual, useJapaneseTransliterations } = exercise
  const hint = useRef<DragHintControls>(null)
  const [cards] = useState(() => DataFunctions.getDraggableContents(possibleAnswers))
  const [zones] = useState(() => DataFunctions.getDropZoneContents(possibleAnswers))
  const [placed, setPlaced] = useState<number[]>([])
  /** The zones that a wrong word was put on. */
  const [mistakes, setMistakes] = useState<number[]>([])
  const mistakeSound = useRef<AudioComponentControls>(null)
  const settings = useUserSettings()
  const game = useGameCard(exercise, placed.length === cards.length)
  const keyboardDrag = useKeyboardDrag(
    cards.map((card) => card.getId()),
    zones.map((zone) => zone.getId()),
    placed,
  )
  const held = cards.find((card) => card.getId() === keyboardDrag.held)

  /** Returns whether the word belongs to the zone. */
  function put(word: number, zone: number) {
    keyboardDrag.letGo()
    const isRight = word === zone
    if (isRight) setPlaced((ids) => [...ids, word])
    else {
      setMistakes((ids) => [...ids, zone])
      if (settings.getBackgroundAudio() && !settings.getSilentMode()) mistakeSound.current?.play(false, 0.2)
      if (settings.getVibration()) vibrate()
    }
    return isRight
  }

  function drop(word: number, at: Point) {
    const zone = zones[zoneAt(at, isLayoutRightToLeft())]
    return !!zone && put(word, zone.getId())
  }

  return (
    <AnimatableCard
      ref={game.cardRef}
      size="nosponsor"
      cardSwipedIn={() => hint.current?.introduce()}
      cardSwipedOut={game.cardSwipedOut}
      front={
        <View style={styles.front}>
          <View style={styles.zones}>
            {zones.map((zone) => (
              <DropZone
                key={zone.getId()}
                ref={keyboardDrag.refOf('zones', zone.getId())}
                word={zone.getWord()}
                isFilled={placed.includes(zone.getId())}
                mistakes={mistakes.filter((id) => id === zone.getId()).length}
                colorPrimary={colorPrimary}
                monolingual={monolingual}
                held={held?.getWord().getWord()}
                onPut={() => held && put(held.getId(), zone.getId())}
              />
            ))}
          </View>
          <View style={styles.cards}>
            {cards.map((card) => (
              <DragComponent
                key={card.getId()}
                ref={keyboardDrag.refOf('words', card.getId())}
                word={card.getWord()}
                isPlaced={placed.includes(card.getId())}
                onDrop={(at) => drop(card.getId(), at)}
                onTap={() => hint.current?.show()}
                isHeld={card === held}
                onHold={() => keyboardDrag.hold(card.getId())}
                useJapaneseTransliterations={useJapaneseTransliterations && !monolingual}
                logger={logger}
              />
            ))}
            <DragHint
              ref={hint}
              id="DragAndDropMatch"
              hints={exercise.hints}
              saveHintToDB={exercise.saveHintToDB}
              style={styles.hint}
            />
            <AudioComponent ref={mistakeSound} soundfile="wrong_answer2.mp3" logger={logger} />
          </View>
        </View>
      }
    />
  )
}

const { PADDING_SMALL } = StyleConstants
const WIDTH = 94 * ScreenMetrics.SafeAreaWithHeader.vw

const styles = StyleSheet.create({
  front: { flex: 1, justifyContent: 'space-between', paddingTop: ZONES_TOP, paddingBottom: PADDING_SMALL },
  zones: { width: WIDTH, flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center' },
  cards: { width: WIDTH, alignItems: 'center' },
  hint: { ...DRAG_CARD, top: PADDING_SMALL },
})

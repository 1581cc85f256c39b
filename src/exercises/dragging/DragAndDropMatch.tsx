import { useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { DataFunctions } from '#/core/DataFunctions'
import { isLayoutRightToLeft } from '#/platform/device'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { AnimatableCard } from '../cards/AnimatableCard'
import type { ChoiceProps, HintProps } from '../cards/ExerciseContract'
import { useGameCard } from '../cards/useGameCard'
import { DRAG_CARD, DragComponent } from './DragComponent'
import { DragHint, type DragHintControls } from './DragHint'
import { DropZone } from './DropZone'
import { ZONES_TOP, zoneAt } from './dropZones'
import { useKeyboardDrag } from './useKeyboardDrag'

export interface MatchProps extends ChoiceProps, HintProps {
  monolingual?: boolean
}

/** Four words to drag onto their pictures. A miss costs nothing, and the host hears of the card only once it has left. */
export function DragAndDropMatch(exercise: MatchProps) {
  const { possibleAnswers, colorPrimary, logger, monolingual, useJapaneseTransliterations } = exercise
  const hint = useRef<DragHintControls>(null)
  const [cards] = useState(() => DataFunctions.getDraggableContents(possibleAnswers))
  const [zones] = useState(() => DataFunctions.getDropZoneContents(possibleAnswers))
  const [placed, setPlaced] = useState<number[]>([])
  const game = useGameCard(exercise, placed.length === cards.length)
  const keyboardDrag = useKeyboardDrag(
    cards.map((card) => card.getId()),
    zones.map((zone) => zone.getId()),
    placed,
  )
  const held = cards.find((card) => card.getId() === keyboardDrag.held)

  function place(id: number) {
    setPlaced((ids) => [...ids, id])
    keyboardDrag.letGo()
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
                colorPrimary={colorPrimary}
                monolingual={monolingual}
                held={held?.getWord().getWord()}
                onPut={() => (zone.getId() === keyboardDrag.held ? place(zone.getId()) : keyboardDrag.letGo())}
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
                belongsTo={(place) => zones[zoneAt(place, isLayoutRightToLeft())]?.getId() === card.getId()}
                onPlaced={() => place(card.getId())}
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

import { randomBelow } from '#/basics/random'
import { DragNDropObjectModel } from './records/DragNDropObjectModel'
import { MemoryCardObjectModel, type MemoryCardType } from './records/MemoryCardObjectModel'
import type { WordModel } from './records/WordModel'

/** Reorders the list itself, each order being equally likely. */
function shuffle<Item>(list: Item[]) {
  for (let i = list.length - 1; i > 0; i--) {
    const j = randomBelow(i + 1)
    ;[list[i], list[j]] = [list[j], list[i]]
  }
  return list
}

const draggables = (words: readonly WordModel[]) =>
  shuffle(words.map((word, index) => DragNDropObjectModel.createFromParams(index + 1, index, word)))

const memoryCards = (words: readonly WordModel[], firstType: MemoryCardType, secondType: MemoryCardType) =>
  shuffle(
    [firstType, secondType].flatMap((type, side) =>
      words.map((word, index) =>
        MemoryCardObjectModel.createFromParams(side * words.length + index, index, type, word),
      ),
    ),
  )

export const DataFunctions = {
  shuffle,
  getDraggableContents: draggables,
  getDropZoneContents: draggables,
  getMemoryCardContents: memoryCards,
}

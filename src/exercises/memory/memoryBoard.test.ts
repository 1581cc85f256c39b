import { MemoryCardObjectModel } from '#/core/records/MemoryCardObjectModel'
import { WordModel } from '#/core/records/WordModel'
import { type MemoryBoard, turnCard } from './memoryBoard'

const cards = [0, 1, 0, 1].map((pair, id) => MemoryCardObjectModel.createFromParams(id, pair, 'image', new WordModel()))
const board = (turned: number[], found: number[] = []): MemoryBoard => ({ turned, found })

test.each([
  ['the first card is turned', board([]), 0, board([0])],
  ['a turned card stays as it is', board([0]), 0, board([0])],
  ['the second card of a pair marks the pair as found', board([0]), 2, board([], [0])],
  ['a card that doesn’t match stays turned beside the first', board([0]), 1, board([0, 1])],
  ['no third card is turned', board([0, 1]), 2, board([0, 1])],
  ['a found card stays as it is', board([1], [0]), 2, board([1], [0])],
])('turnCard: %s', (_, before, place, after) => {
  expect(turnCard(cards, before, place)).toEqual(after)
})

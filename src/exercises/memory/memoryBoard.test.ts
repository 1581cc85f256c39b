import { MemoryCardObjectModel } from '#/core/records/MemoryCardObjectModel'
import { WordModel } from '#/core/records/WordModel'
import { type MemoryBoard, turnCard } from './memoryBoard'

const cards = [0, 1, 0, 1].map((pair, id) => MemoryCardObjectModel.createFromParams(id, pair, 'image', new WordModel()))
const board = (turned: number[], found: number[] = []): MemoryBoard => ({ turned, found })

test.each([
  ['the first card is turned', board([]), 0, board([0])],
  ['a second touch on it changes nothing', board([0]), 0, board([0])],
  ['its twin makes a pair, and the next attempt can start', board([0]), 2, board([], [0])],
  ['another one stays with it', board([0]), 1, board([0, 1])],
  ['no third one is turned', board([0, 1]), 2, board([0, 1])],
  ['what is found stays as it is', board([1], [0]), 2, board([1], [0])],
])('%s', (_, before, place, after) => {
  expect(turnCard(cards, before, place)).toEqual(after)
})

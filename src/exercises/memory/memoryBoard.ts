import type { MemoryCardObjectModel } from '#/core/records/MemoryCardObjectModel'

export interface MemoryBoard {
  /** The places of the cards that are turned in this attempt. */
  turned: readonly number[]
  /** The numbers of the pairs that are found. */
  found: readonly number[]
}

type Cards = readonly MemoryCardObjectModel[]

export const isFaceUp = (cards: Cards, { turned, found }: MemoryBoard, place: number) =>
  turned.includes(place) || found.includes(cards[place].getPairId())

/** The board after a card was touched. Two different cards have to be turned back before the next attempt. */
export function turnCard(cards: Cards, board: MemoryBoard, place: number): MemoryBoard {
  const { turned, found } = board
  if (turned.length === 2 || isFaceUp(cards, board, place)) return board
  const pair = cards[place].getPairId()
  if (turned.some((other) => cards[other].getPairId() === pair)) return { turned: [], found: [...found, pair] }
  return { turned: [...turned, place], found }
}

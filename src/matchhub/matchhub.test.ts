import { _calculatePlaceInChallenge } from './monthlyChallenge'
import { isBotIncoming } from './OpponentSearch'

test('a bot comes after five seconds at the earliest, and after seven at the latest', () => {
  const chances = [0, 1, 2, 3, 4, 5, 6].map((seconds) => {
    const luck = Array.from({ length: 900 }, (_, index) => index / 900)
    return luck.filter((number) => isBotIncoming(seconds, () => number)).length / 900
  })
  expect(chances.map((chance) => Math.round(chance * 9))).toEqual([0, 0, 0, 0, 1, 4, 9])
})

test.each([
  // lowest shown score, participants, score, place before, score before, place
  [500, 1000, 500, 0, 0, 26],
  [500, 1000, 100, 0, 0, 136],
  [500, 1000, 1, 0, 0, 452],
  [500, 1000, 100, 150, 100, 150],
  [500, 1000, 120, 150, 100, 124],
  [300, 40, 1, 0, 0, 25],
  [500, 1000, 0, 900, 0, 900],
])('outside the first 25: %j, %j, %j, %j, %j', (lowest, count, score, placeBefore, scoreBefore, place) => {
  expect(_calculatePlaceInChallenge(lowest, count, score, placeBefore, scoreBefore, () => 0.5)).toBe(place)
})

import { _calculatePlaceInChallenge } from './monthlyChallenge'

test.each([
  // lowest shown score, participants, score, place before, score before, place
  [500, 1000, 500, 0, 0, 26],
  [500, 1000, 100, 0, 0, 136],
  [500, 1000, 1, 0, 0, 452],
  [500, 1000, 100, 150, 100, 150],
  [500, 1000, 120, 150, 100, 124],
  [300, 40, 1, 0, 0, 25],
  [500, 1000, 0, 900, 0, 900],
  [500, 1000, 0, 0, 0, 750],
  [500, 1000, 0, 600, 0, 600],
  [500, 1000, 0, 30, 0, 501],
])(
  '_calculatePlaceInChallenge(%j, %j, %j, %j, %j) returns %j',
  (lowest, count, score, placeBefore, scoreBefore, place) => {
    expect(_calculatePlaceInChallenge(lowest, count, score, placeBefore, scoreBefore, () => 0.5)).toBe(place)
  },
)

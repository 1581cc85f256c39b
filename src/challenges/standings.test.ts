import type { ChallengeRecord } from '#/core/records/challenges'
import { EventModel } from '#/core/records/EventModel'
import { eventsOfChallenge } from './ChallengeMatches'
import { calculateRanking } from './calculateRanking'
import { bestDivisions, betterThan, isListed, rankDivisions, rankParticipants, releasedPosts } from './standings'
import { formatDuration } from './useCountdown'

describe('calculateRanking', () => {
  beforeEach(() => jest.spyOn(Math, 'random').mockReturnValue(0.8))

  test.each([
    ['a place in the last half if nobody has points yet', [0, 100, 0], 60],
    ['no better place than before without points', [0, 100, 0, 80], 80],
    ['the sixth place for as many points as the fifth', [50, 100, 50], 6],
    ['at least one place better than before after new points', [50, 100, 10, 12, 8], 11],
    ['never a place above the sixth', [50, 100, 40, 6, 39], 6],
    ['never a place below the last', [50, 5, 0, 9], 5],
    ['the middle if the fifth has no points', [0, 20, 3], 10],
  ] as const)('returns %s', (_, values, place) => {
    expect(calculateRanking(...(values as unknown as Parameters<typeof calculateRanking>))).toBe(place)
  })
})

const divisions = (points: number[]): ChallengeRecord => ({
  divisions: {
    list: Object.fromEntries(points.map((each, i) => [`d${i + 1}`, { name: { default: '' }, points: each }])),
  },
})

test('bestDivisions always includes the user’s own division', () => {
  const ranked = rankDivisions(divisions([10, 70, 60, 50, 40, 30, 20]))
  const placesWith = (own: string) => bestDivisions(ranked, own).map(({ place }) => place)
  expect(placesWith('d3')).toEqual([1, 2, 3, 4, 5])
  expect(placesWith('d7')).toEqual([1, 2, 3, 4, 6])
  expect(placesWith('')).toEqual([1, 2, 3, 4, 5])
})

test('releasedPosts returns the posts whose time has come, the newest first', () => {
  const posts = { a: 1, b: 3, c: 2, d: 9 }
  const record = Object.entries(posts).map(([id, releaseDate]) => [id, { releaseDate, createdAt: 0 }])
  expect(releasedPosts({ posts: Object.fromEntries(record) }, 5).map(({ id }) => id)).toEqual(['b', 'c', 'a'])
})

test('isListed is true if the last participant is one of the best five or the user', () => {
  const best = rankParticipants({ a: { name: 'A', points: 1 }, b: { name: 'B', points: 5 } })
  expect(best.map(({ id }) => id)).toEqual(['b', 'a'])
  const own = { name: 'D', points: 0 }
  expect(isListed(best, own, { name: 'C', points: 0 })).toBe(true)
  const five = [...best, ...best, ...best].slice(0, 5)
  const last = [{ name: 'C', points: 0 }, { name: 'A', points: 1 }, own]
  expect(last.map((participant) => isListed(five, own, participant))).toEqual([false, true, true])
  expect([betterThan(1, 8), betterThan(6, 8), betterThan(0, 0)]).toEqual([100, 25, 0])
})

test('eventsOfChallenge hides the rematch button in its copies only, not in the feed', () => {
  const result = (matchID: string, timestamp: number) =>
    EventModel.createFromParams(
      '',
      timestamp,
      1,
      [],
      [],
      [{ id: 1, value: { matchID } }],
      [{ id: 2, value: { showRematchTrigger: true } }],
      false,
      '',
    )
  const feed = [result('m1', 10), result('m2', 12), result('other', 14)]
  const shown = eventsOfChallenge(feed, ['m1', 'm2', 'm3'])
  const rematch = (event: EventModel) => event.getOutsideTriggerValues()[0].value?.showRematchTrigger
  expect(shown.map((event) => [event.getTimestamp(), rematch(event)])).toEqual([
    [12, false],
    [10, false],
  ])
  expect(feed.map(rematch)).toEqual([true, true, true])
})

test('formatDuration returns days and hours, rounded up', () => {
  const HOUR = 3_600_000
  expect([formatDuration(50 * HOUR), formatDuration(47.5 * HOUR), formatDuration(HOUR / 2)]).toEqual([
    '2 d 2 h',
    '2 d 0 h',
    '1 h',
  ])
})

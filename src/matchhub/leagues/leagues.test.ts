import { EventModel } from '#/core/records/EventModel'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { eventsOfMatches } from './ChallengeLeagueGames'
import { readHallOfFame } from './hallOfFame'
import { calculateYScroll, findNextLeague, rankPlayers } from './playersTable'
import { ScoreFormatHelper } from './ScoreFormatHelper'

test.each([
  [0, '0'],
  [9999, '9999'],
  [10_000, '10.0k'],
  [23_449, '23.4k'],
  [23_456, '23.5k'],
  [99_950, '100k'],
  [234_499, '234k'],
  [999_500, '1.00m'],
  [2_345_678, '2.35m'],
  [9_995_000, '10.0m'],
  [20_000_000, '20.0m'],
  [99_950_000, '100m'],
  [234_999_999, '234m'],
  [2_345_678_901, '234'],
])('%i points are written as %s', (score, text) => {
  expect(ScoreFormatHelper.getFormatedScoreText(score)).toBe(text)
})

const member = (id: string, score?: number, others = {}) =>
  [id, { name: id, character: '0-w-1', score, ...others }] as [string, object]

test('rankPlayers sorts by score, then by the later key, and skips members without a name, jersey or score', () => {
  const members = [
    member('noScore'),
    member('beginner', 0),
    member('noName', 4, { name: '' }),
    member('a', 5),
    member('b', 5),
    member('noJersey', 9, { character: '' }),
  ]
  const table = rankPlayers(members, 'a')
  expect(table?.map(({ firebaseId, position }) => [firebaseId, position])).toEqual([
    ['b', 1],
    ['a', 2],
    ['beginner', 3],
  ])
  expect(rankPlayers(members, 'noName')).toBeUndefined()
})

test.each([
  ['m50', 100, 'm50', 100],
  ['m49', 101, 'm49', 101],
  ['m20', 101, 'm20', 130],
])('of 150 members, %s sees %i rows up to %s at place %i', (myId, count, lastId, lastPlace) => {
  const members = Array.from({ length: 150 }, (_, index) => member(`m${index}`, index))
  const table = rankPlayers(members, myId) ?? []
  expect([table.length, table.at(-1)?.firebaseId, table.at(-1)?.position]).toEqual([count, lastId, lastPlace])
})

test.each([
  [0, 100],
  [100, 250],
  [4999, 5000],
  [5000, 20_000_000],
  [20_000_000, undefined],
])('with %i points the next league begins at %j', (score, next) => {
  expect(findNextLeague(score)).toBe(next)
})

test('calculateYScroll shows the user’s row third, except at both ends of the table', () => {
  const end = 5100 - 78 * ScreenMetrics.SafeAreaWithHeaderAndTabs.vh
  expect([0, 2, 10, 49].map((index) => calculateYScroll(index, 50))).toEqual([0, 0, 816, end])
  expect(calculateYScroll(2, 3)).toBe(0)
})

test('the hall of fame has the newest month first, and in it the highest score', () => {
  const winner = (score: number) => ({ data: { score, name: 'Mina', character: '0-w-1' } })
  const months = readHallOfFame({
    '2023_12': { a: winner(10), b: winner(30), c: winner(20) },
    '2023_11': { a: winner(1) },
    '2024_01': { b: winner(2) },
  })
  expect(months.map(({ yearAndMonth }) => yearAndMonth)).toEqual(['2024_01', '2023_12', '2023_11'])
  expect(months[1].winners.map(({ firebaseId }) => firebaseId)).toEqual(['b', 'c', 'a'])
  expect(readHallOfFame(null)).toEqual([])
})

test('eventsOfMatches returns the results of the first twenty matches in their order, without a rematch button', () => {
  const result = (matchID: string, Timestamp: number) =>
    EventModel.createFromObject({
      ...{ EventId: 9, Timestamp, PairKey: '' },
      InsideTriggerValues: [{ id: 9, value: { matchID } }],
      OutsideTriggerValues: [{ id: 10, value: { showRematchTrigger: true } }],
    })
  const results = [result('m20', 4), result('m1', 3), result('m0', 2), result('m1', 1)]
  const matches = Array.from({ length: 25 }, (_, index) => ({ matchId: `m${index}` }))
  const shown = eventsOfMatches(matches, results)
  expect(shown.map((event) => event.getTimestamp())).toEqual([2, 3, 1])
  const rematch = (event: EventModel) => event.getOutsideTriggerValues()[0].value?.showRematchTrigger
  expect(shown.map(rematch)).toEqual([false, false, false])
  expect(results.map(rematch)).toEqual([true, true, true, true])
})

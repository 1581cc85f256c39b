import type { UserRecord } from './cloudRecord'
import { each, fields, gain, goals, latest, type Rule } from './merge'
import { mergeProfile } from './profile'
import { mergeWords } from './words'

const course = each(fields({ SessionCount: gain }))
const B1 = { SessionCount: 4, NewSetsCount: 1 }
const ofBoth = (SessionCount: number, NewSetsCount: number) => ({ B1: { SessionCount, NewSetsCount } })

const cases: [what: string, rule: Rule, agreed: unknown, own: unknown, cloud: unknown, merged: unknown][] = [
  ['adds up what both sides have earned', gain, 52, 61, 60, 69],
  ['adds up both totals when nothing was agreed yet', gain, undefined, 9, 52, 61],
  ['returns only the unsent gain when the cloud has lost its total', gain, 52, 61, undefined, 9],
  ['keeps the cloud’s total when the device’s fell', gain, 52, 10, 60, 60],
  ['takes the device’s change', latest, 'Ann', 'Anna', 'Ann', 'Anna'],
  ['takes the cloud’s change', latest, 'Ann', 'Ann', 'Anne', 'Anne'],
  ['prefers the device’s change to the cloud’s', latest, 'Ann', 'Anna', 'Anne', 'Anna'],
  ['keeps what either side has added', course, {}, { A1: B1 }, { B1 }, { A1: B1, B1 }],
  ['adds up a course that both sides have added', course, {}, { B1 }, { B1 }, { B1: { ...B1, SessionCount: 8 } }],
  ['removes a course that the device has removed', course, { A1: B1, B1 }, { B1 }, { A1: B1, B1 }, { B1 }],
  ['removes a course that the cloud lacks, even if trained on the device', course, { B1 }, ofBoth(5, 0), {}, {}],
  ['follows each field’s own rule', course, { B1 }, ofBoth(6, 3), ofBoth(5, 1), ofBoth(7, 3)],
  ['keeps names like toString', each(latest), {}, { constructor: 1 }, { toString: 2 }, { constructor: 1, toString: 2 }],
  [
    'keeps the goals of both sides, and those shown on either side as shown',
    goals,
    [],
    [
      { id: 1, executed: false },
      { id: 2, executed: true },
    ],
    [
      { id: '1', executed: true },
      { id: 3, executed: false },
    ],
    [
      { id: '1', executed: true },
      { id: 3, executed: false },
      { id: 2, executed: true },
    ],
  ],
]

test.each(cases)('a merge %s', (_, rule, agreed, own, cloud, merged) => {
  expect(rule(agreed, own, cloud)).toEqual(merged)
})

test('mergeWords takes the higher phase of unsent answers, and keeps the device’s switches and resets', () => {
  const row = (WordID: number, Phase: number, others: object = {}) => ({
    ...{ ID: WordID, WordID, Phase, DueDate: 1, Package: 1, Deactivated: false },
    ...others,
  })
  const own = [
    row(1, 5, { Change: 8 }),
    row(2, 5, { Change: 8 }),
    row(3, 1, { Change: 9, Switched: 9, Begun: 9 }),
    row(4, 9, { Change: 3 }), // the cloud has had it, and knows better
    row(5, 2, { Change: 8 }),
    row(6, 4),
    row(8, 2, { Change: 8, Switched: 8, Deactivated: true }),
  ]
  const cloud = [row(1, 4, { Deactivated: true }), row(2, 6), row(3, 7), row(4, 1), row(7, 3), row(8, 3)]
  const merged = mergeWords(own, cloud, 7).map(({ WordID, Phase, Deactivated }) => [WordID, Phase, Deactivated])
  expect(merged).toEqual([
    [1, 5, true],
    [2, 6, false],
    [3, 1, false],
    [4, 1, false],
    [7, 3, false],
    [8, 3, true],
    [5, 2, false],
  ])
})

test.each([
  ['given on this device', { AppReviewGiven: true }, {}, [true, 0]],
  ['given on another device', {}, { AppReviewGiven: true, NextAppReviewRequestStage: 1 }, [true, 1]],
  ['postponed further on this device', { NextAppReviewRequestStage: 2 }, { NextAppReviewRequestStage: 1 }, [false, 2]],
])('mergeProfile doesn’t ask again for a rating that was %s', (_, own, cloud, expected) => {
  const row = { ID: 1, FirebaseId: 'anna', AppReviewGiven: false, NextAppReviewRequestStage: 0 }
  const merged = mergeProfile({ ...row, ...own }, { user: cloud } as UserRecord)
  expect([merged.AppReviewGiven, merged.NextAppReviewRequestStage]).toEqual(expected)
})

import { isLeftOver, noteNewView } from './secondTap'

let time = 0
performance.now = () => time

test.each([
  ['true for a quick second tap after a new view has opened', 0, 5, 100, true],
  ['false for a quick second tap in the same view', Number.NaN, 5, 100, false],
  ['false for a quick second tap somewhere else', 0, 90, 100, false],
  ['false for a later second tap', 0, 5, 400, false],
  ['true for a later second tap on a view that has only just opened', 400, 5, 500, true],
])('isLeftOver returns %s', (_, leadsOnAfter, distance, pause, expected) => {
  const start = time + 1000
  time = start
  expect(isLeftOver(100, 100, time)).toBe(false)
  time = start + (leadsOnAfter || 0)
  if (leadsOnAfter >= 0) noteNewView()
  time = start + pause
  expect(isLeftOver(100, 100 + distance, time)).toBe(expected)
})

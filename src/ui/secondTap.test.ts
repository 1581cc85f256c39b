import { isLeftOver, noteNewView } from './secondTap'

let time = 0
performance.now = () => time

test.each([
  ['the second tap on what has led on', 0, 5, 100, true],
  ['a quick one on what is still there', Number.NaN, 5, 100, false],
  ['a quick one somewhere else', 0, 90, 100, false],
  ['a later one', 0, 5, 400, false],
  ['a later one on what has only just come', 400, 5, 500, true],
])('%s', (_, leadsOnAfter, distance, pause, expected) => {
  const start = time + 1000
  time = start
  expect(isLeftOver(100, 100, time)).toBe(false)
  time = start + (leadsOnAfter || 0)
  if (leadsOnAfter >= 0) noteNewView()
  time = start + pause
  expect(isLeftOver(100, 100 + distance, time)).toBe(expected)
})

import { isLeftOver, noteNewView } from './secondTap'

let time = 0

test.each([
  ['the second tap on what has led on', true, 5, 100, true],
  ['a quick one on what is still there', false, 5, 100, false],
  ['a quick one somewhere else', true, 90, 100, false],
  ['a later one', true, 5, 400, false],
])('%s', (_, leadsOn, distance, pause, expected) => {
  time += 1000
  expect(isLeftOver(100, 100, time)).toBe(false)
  if (leadsOn) noteNewView()
  expect(isLeftOver(100, 100 + distance, time + pause)).toBe(expected)
})

import { GameConstants } from '#/core/GameConstants'
import { MatchModel } from '#/core/records/MatchModel'
import { asksBeforeLeaving, halfClock, hasEndedFor, phaseOf } from './phases'

const { RESULTS } = GameConstants
const side = (others = {}) => ({ ready: true, userDeviceStartTime: 1000, ...others })
const makeMatch = (home = {}, guest = {}, others = {}) =>
  MatchModel.createFromObject({ serverStartTime: 5000, homeUser: side(home), guestUser: side(guest), ...others })

test.each([
  [0, 'countdown'],
  [4999, 'countdown'],
  [5000, 'firstHalf'],
  [50_000, 'halfTime'],
  [60_000, 'secondHalf'],
  [104_999, 'secondHalf'],
  [105_000, 'waiting'],
])('%i ms after the start a device shows: %s', (elapsed, phase) => {
  expect(phaseOf(makeMatch(), 'homeUser', 1000 + elapsed)).toBe(phase)
})

test('phaseOf returns the lobby until the match has started, and the result once the own side has one', () => {
  const later = 1000 + 110_000
  expect(phaseOf(makeMatch({ ready: false }), 'homeUser', later)).toBe('lobby')
  expect(phaseOf(makeMatch({}, { ready: false }), 'homeUser', later)).toBe('lobby')
  expect(phaseOf(makeMatch({}, {}, { serverStartTime: undefined }), 'homeUser', later)).toBe('lobby')
  expect(phaseOf(makeMatch({}, { userDeviceStartTime: 0 }), 'guestUser', later)).toBe('lobby')
  expect(phaseOf(makeMatch({}, { result: RESULTS.TIE }), 'guestUser', later)).toBe('result')
  expect(phaseOf(makeMatch({}, { result: RESULTS.TIE }), 'homeUser', later)).toBe('waiting')
})

test.each([
  [5000, 45, 0],
  [5001, 44, 1 / 45],
  [49_999, 0, 1],
  [60_000, 45, 0],
  [104_999, 0, 1],
])('%i ms after the start the clock of the half shows %i seconds', (elapsed, secondsLeft, fill) => {
  expect(halfClock(elapsed)).toEqual({ secondsLeft, fill })
})

test('a side has ended once it has sent a ping after the end, or has its points', () => {
  expect(hasEndedFor(makeMatch(), 'guestUser', 110_000)).toBe(false)
  expect(hasEndedFor(makeMatch(), 'guestUser', 110_001)).toBe(true)
  expect(hasEndedFor(makeMatch({}, { collectedPoints: true }), 'guestUser', 0)).toBe(true)
  expect(hasEndedFor(makeMatch({}, {}, { serverStartTime: undefined }), 'guestUser', 110_001)).toBe(false)
})

test('leaving a match asks for a confirmation until the second half begins', () => {
  expect(asksBeforeLeaving(1000, 56_000)).toBe(true)
  expect(asksBeforeLeaving(1000, 66_000)).toBe(false)
})

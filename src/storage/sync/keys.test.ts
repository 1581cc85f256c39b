import { lostKeys } from './keys'

it.each([
  ['the same', '3-a', '3-a', true, false],
  ['a later one', '9-a', '10-b', true, false],
  ['an earlier one', '10-a', '9-b', false, true],
  ['none', '3-a', undefined, false, true],
  // The version before gave no numbers: the record's own number has to tell.
  ['a later one without a number', '3-a', '4b', false, false],
  ['an earlier one without a number', '4b', '3a', true, true],
  ['the first one with a number', '4b', '1-a', true, false],
])('a cloud that has %s for a device', (_, known, now, isOlder, isLost) => {
  const [before, present] = [known, now].map((key): Record<string, string> => (key ? { phone: key } : {}))
  expect(lostKeys(before, { ...present, other: '1-x' }, isOlder)).toEqual(isLost ? before : {})
})

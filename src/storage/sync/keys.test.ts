import { lostKeys } from './keys'

it.each([
  ['the same', '3-a', '3-a', false],
  ['a later one', '9-a', '10-b', false],
  ['an earlier one', '10-a', '9-b', true],
  ['none', '3-a', undefined, true],
])('a cloud that has %s for a device', (_, known, now, isLost) => {
  const [before, present] = [known, now].map((key): Record<string, string> => (key ? { phone: key } : {}))
  expect(lostKeys(before, { ...present, other: '1-x' })).toEqual(isLost ? before : {})
})

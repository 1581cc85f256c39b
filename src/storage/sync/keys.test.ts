import { lostKeys } from './keys'

it.each([
  ['nothing when the cloud has the same key', '3-a', '3-a', false],
  ['nothing when the cloud has a later key', '9-a', '10-b', false],
  ['the device’s key when the cloud has an earlier one', '10-a', '9-b', true],
  ['the device’s key when the cloud has none', '3-a', undefined, true],
])('lostKeys returns %s', (_, known, now, isLost) => {
  const [before, present] = [known, now].map((key): Record<string, string> => (key ? { phone: key } : {}))
  expect(lostKeys(before, { ...present, other: '1-x' })).toEqual(isLost ? before : {})
})

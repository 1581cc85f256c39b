import { makeKeys, rowsOf } from './keyboardKeys'

const charsOf = (word: string) => makeKeys(word).map((key) => key.getChar())

test.each([
  ['Haus', 4, 4],
  ['ja', 2, 5],
  ['Aa', 2, 5],
  ['die Jugendliche; der Jugendliche', 13, 1],
  ['the quick brown fox jumps over a lazy dog', 27, 0],
])('the keyboard for "%s" has %i keys of the word and %i wrong ones', (word, own, distractors) => {
  const chars = charsOf(word)
  expect([...new Set(chars)]).toHaveLength(own + distractors)
  expect(chars).toHaveLength(own + distractors)
  expect(chars.filter((char) => !word.includes(char))).toHaveLength(distractors)
})

test('a Cyrillic or Greek word gets no keys with Latin letters that look like its own', () => {
  for (const word of ['да', 'όχι', 'ако', 'кот (m)'])
    for (let draw = 0; draw < 20; draw++)
      expect(charsOf(word).filter((char) => 'aceijkopsuvwxy'.includes(char))).toEqual([])
})

test('makeKeys numbers each key, and shuffles them anew each time', () => {
  const numbers = makeKeys('Donaudampfschiff').map((key) => key.getKey())
  expect([...numbers].sort((a, b) => a - b)).toEqual(numbers.map((_, index) => index + 1))
  expect(new Set(Array.from({ length: 20 }, () => charsOf('Haus').join(''))).size).toBeGreaterThan(1)
})

test.each([
  [7, [7]],
  [8, [4, 4]],
  [9, [5, 4]],
  [15, [5, 5, 5]],
  [21, [7, 7, 7]],
  [22, [6, 5, 6, 5]],
  [28, [7, 7, 7, 7]],
])('rowsOf lays %i keys out in rows of %j', (count, lengths) => {
  const keys = Array.from({ length: count }, (_, key) => key)
  expect(rowsOf(keys).map((row) => row.length)).toEqual(lengths)
  expect(rowsOf(keys).flat()).toEqual(keys)
})

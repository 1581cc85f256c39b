import { markedAfter, wordsOf } from './subtitleWords'

test('the lines of a subtitle file become words with the time of their line', () => {
  const file =
    '\uFEFF1\r\n00:00:01,500 --> 00:00:02,000\r\nGood\r\nmorning!\r\n\r\n2\r\n01:02:03.004 --> 01:02:05,000\r\nHello\r\n'
  expect(wordsOf(file)).toEqual([
    { word: 'Good', start: 1.5 },
    { word: 'morning!', start: 1.5 },
    { word: 'Hello', start: 3723.004 },
  ])
})

test.each([
  ['a word while none is marked', undefined, 5, [5, 5]],
  ['the only marked word', [5, 5], 5, undefined],
  ['the twentieth word from the marked one on', [5, 5], 24, [5, 24]],
  ['a word that would make too many', [5, 5], 25, 'out of range'],
  ['an earlier word that would make too many', [5, 20], 0, 'out of range'],
  ['a word before the marked ones', [5, 20], 1, [1, 20]],
  ['the first of several marked words', [5, 9], 5, [9, 9]],
  ['the last of several marked words', [5, 9], 9, [5, 5]],
  ['a marked word nearer to the end', [5, 9], 8, [5, 8]],
  ['the marked word in the middle', [5, 9], 7, [7, 9]],
] as const)('markedAfter returns the right words for a tap on %s', (_, marked, tapped, expected) => {
  expect(markedAfter(marked, tapped)).toEqual(expected)
})

import { DataFunctions } from './DataFunctions'
import { DateHelper } from './DateHelper'
import { type DiffSegment, ExerciseFunctions, toWordMeanings } from './ExerciseFunctions'
import { WordModel } from './records/WordModel'

const { getDistractorCount, getCharsFromString, checkCompareMode, getLeveshteinDistance } = ExerciseFunctions
const words = ['a', 'b', 'c'].map((Word, index) => WordModel.createFromObject({ ID: index + 1, Word }, 'de'))

test('shuffling keeps every item, in the same list, and reaches every order', () => {
  const orders = new Set<string>()
  for (let i = 0; i < 500; i++) {
    const list = [1, 2, 3]
    expect(DataFunctions.shuffle(list)).toBe(list)
    orders.add(list.join(''))
  }
  expect([...orders].sort()).toEqual(['123', '132', '213', '231', '312', '321'])
})

test('cards and zones of a word share its pair id', () => {
  const cards = DataFunctions.getMemoryCardContents(words, 'image', 'text')
  const dealt = cards.map((card) => [card.getId(), card.getPairId(), card.getType(), card.getWord().getWord()])
  expect(dealt.sort()).toEqual([
    [0, 0, 'image', 'a'],
    [1, 1, 'image', 'b'],
    [2, 2, 'image', 'c'],
    [3, 0, 'text', 'a'],
    [4, 1, 'text', 'b'],
    [5, 2, 'text', 'c'],
  ])
  const zones = DataFunctions.getDropZoneContents(words).map((zone) => [zone.getId(), zone.getPairId()])
  expect(zones.sort()).toEqual([
    [1, 0],
    [2, 1],
    [3, 2],
  ])
})

test('the keyboard has each letter once, and more wrong letters for shorter words', () => {
  expect(getCharsFromString('banana').map((key) => [key.getChar(), key.getKey()])).toEqual([
    ['b', 1],
    ['a', 2],
    ['n', 3],
  ])
  expect([0, 2, 3, 8, 9, Number.NaN].map(getDistractorCount)).toEqual([5, 5, 4, 2, 1, 1])
})

test.each<[number, DiffSegment[]]>([
  [0, []],
  [
    0,
    [
      [0, 'ab'],
      [-1, 'x'],
      [0, 'c'],
      [1, 'd'],
      [-1, 'y'],
      [0, 'e'],
      [1, 'f'],
    ],
  ],
  [
    1,
    [
      [0, 'ab'],
      [1, 'cd'],
    ],
  ],
  [
    1,
    [
      [-1, 'a'],
      [0, 'b'],
      [-1, 'c'],
      [0, 'd'],
      [-1, 'e'],
    ],
  ],
  [1, Array.from({ length: 8 }, () => [0, 'a'] as const)],
])('checkCompareMode returns %i for %j', (mode, segments) => {
  expect(checkCompareMode(segments)).toBe(mode)
})

test.each([
  ['', 'abc', 3],
  ['Saturday', 'Sunday', 3],
  ['flaw', 'lawn', 2],
  ['Boot', 'boot', 1],
])('the edit distance of "%s" and "%s" is %i', (first, second, distance) => {
  expect([getLeveshteinDistance(first, second), getLeveshteinDistance(second, first)]).toEqual([distance, distance])
})

test('isInCurrentMonth goes by the calendar month', () => {
  jest.useFakeTimers({ now: new Date(2024, 2, 1, 9) })
  const times = [new Date(2024, 2, 31, 23), new Date(2024, 1, 29, 23), new Date(2023, 2, 1)]
  expect(times.map((time) => DateHelper.isInCurrentMonth(time.getTime()))).toEqual([true, false, false])
  jest.useRealTimers()
  expect([0, 6].map(DateHelper.getDayOfWeekName)).toEqual(['Sunday', 'Saturday'])
})

test.each([
  ['car', 'car; carriage', true],
  ['Car ', 'automobile / car', true],
  ['go', '(to) go', true],
  ['to go', 'go', true],
  ['teacher', 'teacher (male, retired)', true],
  ['teacher (female)', 'teacher (male)', false],
  ['Bye!', 'bye', true],
  ['¡Adiós!', 'adiós', true],
  ['Wirklich?', 'wirklich / echt', true],
  ['ça va?', 'Ça\u00a0va ?', true],
  ['汽车，车', '车', true],
  ['carriage', 'car', false],
  ['-', '-', false],
  ['', '', false],
  // What stands with many words says nothing of them.
  ['Hund, der, -e', 'Fisch, der, -e', false],
  ['der/die Angestellte', 'der/die Kranke', false],
  ['amigo/a', 'hermano/a', false],
  ['der/die Lehrer/in', 'der/die Arzt/Ärztin', false],
  ['Excuse me, where is it?', 'Excuse me, who is it?', false],
])('"%s" and "%s" can be taken for each other: %s', (one, other, areAlike) => {
  const meanings = [
    toWordMeanings(one, '1'),
    toWordMeanings(other, '2'),
    toWordMeanings('1', one),
    toWordMeanings('2', other),
  ]
  const { canBeConfused } = ExerciseFunctions
  expect([canBeConfused(meanings[0], meanings[1]), canBeConfused(meanings[3], meanings[2])]).toEqual([
    areAlike,
    areAlike,
  ])
})

test('words without translations can be confused when they have the same picture', () => {
  const { canBeConfused } = ExerciseFunctions
  const word = toWordMeanings('car', '', 'car.png')
  expect(canBeConfused(word, toWordMeanings('automobile', '', 'car.png'))).toBe(true)
  expect(canBeConfused(word, toWordMeanings('automobile', 'Auto', 'car.png'))).toBe(false)
  expect(canBeConfused(toWordMeanings('car'), toWordMeanings('automobile'))).toBe(false)
})

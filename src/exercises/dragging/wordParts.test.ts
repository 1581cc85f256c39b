import { loadHyphenation } from '../cards/hyphenation'
import { chooseForm, cutIntoParts, joinParts, placePart } from './wordParts'

test.each([
  ['wonderful', 'w on de rf ul'],
  ['sunshine', 'su ns hi ne'],
  ['cat', 'c at'],
  ['ox', 'o x'],
  ['I', 'I'],
])('without patterns, %s falls into pairs of letters', (word, parts) => {
  expect(cutIntoParts(word).parts.join(' ')).toBe(parts)
})

test.each([
  ['sensei', 'sen sei'],
  ['kana', 'ka na'],
  ['kitte', 'ki t te'],
  ['nihon', 'ni hon'],
  ['kaisha', 'kai sha'],
  ['konnichiwa', 'kon ni chi wa'],
])('%s is cut into its Japanese syllables', (word, parts) => {
  expect(cutIntoParts(word, { isTransliteration: true }).parts.join(' ')).toBe(parts)
})

test.each([
  ['Deutsch', 'Schmetterling', 'Schmet ter ling'],
  ['English', 'wonderful', 'won der ful'],
  // Two fragments are too few for a puzzle.
  ['English', 'sunshine', 'su ns hi ne'],
  // The patterns alone would end these with "ty" and "de".
  ['English', 'university', 'uni ver sity'],
  ['Portuguese', 'universidade', 'uni ver si dade'],
  ['French', 'bibliothèque', 'bi blio thèque'],
  ['Spanish', 'mariposa', 'ma ri po sa'],
  ['Italian', 'farfalla', 'far fal la'],
  ['Polish', 'motyl', 'm ot yl'],
])('in a course of %s, %s is cut where a line may break', async (language, word, parts) => {
  const hyphenate = await loadHyphenation(language)
  expect(cutIntoParts(word, { hyphenate }).parts.join(' ')).toBe(parts)
})

test('a short phrase is cut word by word, a long one into its words', () => {
  const short = cutIntoParts(' to  run ')
  expect(short).toEqual({ parts: ['t', 'o', 'r', 'un'], wordEnds: [1, 3] })
  expect(joinParts(short, 3)).toBe('to r')
  expect(cutIntoParts('nice to meet you')).toEqual({ parts: ['nice', 'to', 'meet', 'you'], wordEnds: [0, 1, 2, 3] })
})

test('one of several forms is asked, never an empty one', () => {
  const forms = new Set(Array.from({ length: 50 }, () => chooseForm('colour; color;')))
  expect([...forms].sort()).toEqual(['color', 'colour'])
})

test('a part is placed when it is next, or reads like the next one', () => {
  const parts = ['ba', 'na', 'na']
  const order = [2, 0, 1]
  expect(placePart(parts, order, 0, 0)).toEqual(order)
  expect(placePart(parts, order, 0, 2)).toBeUndefined()
  expect(placePart(parts, order, 1, 2)).toEqual([1, 0, 2])
  expect(placePart(parts, order, 2, 1)).toBeUndefined()
})

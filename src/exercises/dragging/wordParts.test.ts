import { loadHyphenation } from '../cards/hyphenation'
import { chooseForm, cutIntoParts, joinParts, type Puzzle, placePart } from './wordParts'

test.each([
  ['wonderful', 'w on de rf ul'],
  ['sunshine', 'su ns hi ne'],
  ['cat', 'c at'],
  ['ox', 'o x'],
  ['I', 'I'],
  ['вода\u0301', 'в од а\u0301'],
  ['𠮟る', '𠮟 る'],
  ['𠮟られる', '𠮟ら れる'],
])('without hyphenation patterns, "%s" is cut into "%s"', (word, parts) => {
  expect(cutIntoParts(word).parts.join(' ')).toBe(parts)
})

test.each([
  ['sensei', 'sen sei'],
  ['kana', 'ka na'],
  ['kitte', 'ki t te'],
  ['nihon', 'ni hon'],
  ['kaisha', 'kai sha'],
  ['konnichiwa', 'kon ni chi wa'],
  ['けいゆ', 'け いゆ'],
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
])('in a course of %s, %s is cut into "%s"', async (language, word, parts) => {
  const hyphenate = await loadHyphenation(language)
  expect(cutIntoParts(word, { hyphenate }).parts.join(' ')).toBe(parts)
})

test('a short phrase is cut into parts of its words, a long one into whole words', () => {
  const short = cutIntoParts(' to  run ')
  expect(short).toEqual({ parts: ['t', 'o', 'r', 'un'], wordEnds: [1, 3] })
  expect(joinParts(short, 3)).toBe('to r')
  expect(cutIntoParts('nice to meet you')).toEqual({ parts: ['nice', 'to', 'meet', 'you'], wordEnds: [0, 1, 2, 3] })
})

test('chooseForm returns any one of several forms, but never an empty one', () => {
  const forms = new Set(Array.from({ length: 50 }, () => chooseForm('colour; color;')))
  expect([...forms].sort()).toEqual(['color', 'colour'])
})

test.each([
  // the parts, how many are placed, which are chosen then, and what that gives
  ['ba na na', 0, [2], ''],
  ['ba na na', 1, [2, 2], 'banana'],
  ['ba na na', 2, [1], ''],
  ['cher ch er', 0, [1, 2], ''],
  ['cher ch er', 0, [2], ''],
  ['cher ch er', 0, [1, 1, 2], 'chercher'],
  ['a| a b| ab', 1, [3, 2, 3], 'a ab ab'],
  ['a| a b| ab', 0, [3], ''],
  ['so| la| so|', 0, [2, 1, 2], 'so la so '],
])('of the parts "%s", %i are already placed: choosing %j gives "%s"', (text, placed, chosen, result) => {
  const parts = text.split(' ')
  const wordEnds = [...parts.keys()].filter((part) => parts[part].endsWith('|'))
  let puzzle: Puzzle | undefined = { parts: parts.map((part) => part.replace('|', '')), wordEnds, order: [], placed }
  for (const part of chosen) puzzle = puzzle && placePart(puzzle, part)
  expect(puzzle ? joinParts(puzzle, parts.length) : '').toBe(result)
})

test('placePart places the chosen tile, even if another one has the same text', () => {
  const puzzle = { parts: ['ba', 'na', 'na'], wordEnds: [], order: [2, 0, 1], placed: 1 }
  expect(placePart(puzzle, 1)?.order).toEqual([2, 0, 1])
  expect(placePart(puzzle, 2)?.order).toEqual([1, 0, 2])
})

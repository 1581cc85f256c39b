import { WordModel } from '#/core/records/WordModel'
import { makeQuestions } from './questionSet'
import { prepareWordParts } from './questions/matchWordParts'

const wordsOf = (...texts: string[]) =>
  texts.map((Word, index) => WordModel.createFromObject({ ID: index + 1, Word, Translation: `${index}` }, 'de'))
const answersTo = (asked: string, words: WordModel[]) =>
  makeQuestions(words)
    .find(({ word }) => word.getWord() === asked)
    ?.possibleAnswers.map((word) => word.getWord())
    .sort()

test('makeQuestions offers fewer answers in a small course, and similar words only if others are missing', () => {
  expect(makeQuestions([])).toEqual([])
  expect(makeQuestions(wordsOf('cat', 'dog'))).toHaveLength(50)
  expect(answersTo('cat', wordsOf('cat', 'cat', 'bat'))).toEqual(['bat', 'cat'])
  expect(answersTo('cat', wordsOf('cat', 'bat', 'dog', 'tree', 'house'))).toEqual(['cat', 'dog', 'house', 'tree'])
  expect(answersTo('cat', wordsOf('cat', 'bat', 'dog', 'tree'))).toEqual(['bat', 'cat', 'dog', 'tree'])

  const words = wordsOf('cat', 'dog', 'tree', 'house', 'tomcat')
  for (const place of [0, 4]) words[place]._setTranslation('Katze')
  expect(answersTo('cat', words)).toEqual(['cat', 'dog', 'house', 'tree'])
})

test('prepareWordParts cuts a text into at most three parts, none of them blank', () => {
  const cases: [string, string[], number[]][] = [
    ['cat', ['c', 'a', 't'], []],
    ['apple ', ['a', 'pp', 'le'], []],
    ['breakfast', ['bre', 'akf', 'ast'], []],
    ['a b', ['a', 'b'], [0]],
    ['to  go ', ['to', 'g', 'o'], [0]],
    ['good morning', ['good', 'morn', 'ing'], [0]],
    ['how are you', ['how', 'are', 'you'], [0, 1, 2]],
    ['what time is it now', ['what', 'time is', 'it now'], [0, 1, 2]],
  ]
  for (const [text, parts, wordEnds] of cases) expect(prepareWordParts(text)).toEqual({ parts, wordEnds })
})

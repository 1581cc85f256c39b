import type { ApplicationStore } from '#/core/ApplicationStore'
import { ExerciseFunctions } from '#/core/ExerciseFunctions'
import { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { WordModel } from '#/core/records/WordModel'
import { botMove } from './botMove'
import { LanguageTestModel } from './LanguageTestModel'
import { LanguageTestWordLists } from './LanguageTestWordLists'
import { chooseTest, offerLanguageTest } from './offerLanguageTest'
import { loadQuestions, makeQuestions } from './questions'
import { recommendCourse } from './recommendCourse'

jest.mock('#/backend/FirebaseDatabaseService', () => ({
  FirebaseDatabaseService: class {
    getLanguageTests = async () => [{ Language: 'English', Title: 'Testing', Available: ['en'] }]
  },
}))
jest.mock('./PlacementTest', () => ({ loadPlacementTest: () => new Promise(() => {}) }))

const distance = ExerciseFunctions.getLeveshteinDistance

const course = (title: string, available = ['de']) =>
  TargetLanguageModel.createFromObject({ language: 'English', title, available })

const makeTest = (more: object = {}) =>
  LanguageTestModel.createFromServerObject({ language: 'English', title: 'Testing', available: ['de'], ...more })

const word = (text: string, ID: number) => WordModel.createFromObject({ ID, Word: text }, 'de')

describe('word lists of placement tests:', () => {
  test.each(Object.entries(LanguageTestWordLists))(
    '%s is complete and sorted, without words that are too similar',
    async (_, load) => {
      const rows = (await load?.()) ?? []
      const words = rows.map(({ Word }) => Word)
      const files = rows.flatMap((row) => [row.Picture, row.Soundfile, row.SoundfileSentence])
      expect(rows.length).toBeGreaterThanOrEqual(15)
      expect(new Set(files).size).toBe(3 * rows.length)
      const places = rows.map(({ Package, Level }) => `${Package} ${Level}`)
      expect(places).toEqual([...places].sort())
      rows.forEach((row, index) => {
        expect(row.ID).toBe(`${index + 1}`)
        expect(row.Phrase.split('#')).toEqual([expect.any(String), row.PhraseWord, expect.any(String)])
        expect(Object.values(row).every((value) => typeof value === 'string' && value)).toBe(true)
        expect(words.filter((other) => distance(other, row.Word) <= 1)).toEqual([row.Word])
      })
    },
  )

  test('words have translations for the user’s country, and files in the folder of the test', async () => {
    const [spanish, mexican, thai] = await Promise.all(
      ['es', 'ex', 'th'].map((code) => loadQuestions(makeTest(), code)),
    )
    expect(spanish[0].word.getTranslation()).toBe('agua')
    expect(mexican[0].word.getTranslation()).toBe('agua')
    expect(thai[0].word.getTranslation()).toBe('')
    expect(spanish[0].word.getPicture()).toBe('/English/Testing/qv_te_en_water.jpg')
    expect(await loadQuestions(makeTest({ title: 'toString' }), 'es')).toEqual([])
  })
})

test('makeQuestions asks each word twice, with answers that differ clearly if there are enough', () => {
  const plenty = ['sun', 'son', 'moon', 'star', 'rain', 'sun'].map(word)
  const questions = makeQuestions(plenty)
  expect(questions.map((question) => question.word)).toEqual([...plenty, ...plenty])
  for (const { word: asked, possibleAnswers } of questions) {
    const texts = possibleAnswers.map((answer) => answer.getWord())
    expect(texts).toHaveLength(4)
    expect(possibleAnswers).toContain(asked)
    for (const text of texts) expect(texts.filter((other) => distance(other, text) <= 1)).toEqual([text])
  }
  const few = makeQuestions(['sun', 'son', 'moon'].map(word))
  expect(few[0].possibleAnswers).toHaveLength(3)
})

test.each([
  [[0, 10, 20], ['A1', 'A2', 'B1'], 9, 'A1'],
  [[0, 10, 20], ['A1', 'A2', 'B1'], 10, 'A2'],
  [[0, 10, 20], ['A1', 'A2', 'B1'], 50, 'B1'],
  [[0, 10, 20], ['A1', 'unknown', 'B1'], 10, undefined],
  [[0, 10, 20], ['A1', 'withdrawn', 'B1'], 10, undefined],
  [[5, 10], ['A1', 'A2'], 3, undefined],
  [[0, 10, 10], ['A1', 'A2', 'B1'], 10, 'B1'],
])('start points %j with %j and %i right answers lead to %s', (startpoints, courseTitles, score, title) => {
  const courses = [course('A1'), course('A2'), course('B1'), course('withdrawn', [])]
  expect(recommendCourse(makeTest({ startpoints, courseTitles }), score, courses)?.getTitle()).toBe(title)
})

test('chooseTest needs a word list, a user who reads its language, and the community’s permission', () => {
  const allowed = ['EnglishTesting', 'EnglishUnknown']
  const unknown = makeTest({ title: 'Unknown' })
  const offered = makeTest()
  expect(chooseTest([unknown, offered], 'English', 'de', allowed)).toBe(offered)
  expect(chooseTest([offered], 'English', 'fr', allowed)).toBeUndefined()
  expect(chooseTest([offered], 'Deutsch', 'de', allowed)).toBeUndefined()
  expect(chooseTest([offered], 'English', 'de', null)).toBeUndefined()
  expect(chooseTest([makeTest({ available: undefined })], 'English', 'de', allowed)).toBeUndefined()
})

test('a placement test isn’t offered if its code doesn’t load in time', async () => {
  jest.useFakeTimers()
  const sponsor = { getLanguageTests: () => ['EnglishTesting'] }
  const offer = offerLanguageTest({ sponsor } as unknown as ApplicationStore, 'English')
  await jest.advanceTimersByTimeAsync(5000)
  expect(await offer).toBeUndefined()
  jest.useRealTimers()
})

test('a bot that leads by two points waits some seconds for the user’s answer', () => {
  jest.spyOn(Math, 'random').mockReturnValue(0.99)
  expect(botMove(5000, 2, 4000)).toBe(false)
  expect(botMove(5000, 2, 10_000)).toBe(true)
  expect(botMove(5000, 1, 4000)).toBe(true)
})

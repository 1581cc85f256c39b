import type { LessonItem } from '#/core/records/lessons'
import { WordModel } from '#/core/records/WordModel'
import { writeText } from '#/platform/files'
import { validateExercises } from './lessonItems'

jest.mock('#/platform/files')

const word = (ID: number, fields: object = {}) =>
  WordModel.createFromObject({ ID, Word: `w${ID}`, Transen: `t${ID}`, ...fields }, 'en')

/** The first two have pictures, the last one no translation. */
const words = [
  ...[1, 2].map((id) => word(id, { Picture: `/p${id}.png` })),
  ...[3, 4].map((id) => word(id)),
  word(5, { Transen: '' }),
]
beforeAll(() => Promise.all([1, 2].map((id) => writeText(`/p${id}.png`, 'picture'))))

const text = (value: string) => ({ default: value })
const question = (count: number): LessonItem => ({
  type: 'MC_QUESTION_CHOOSE_ANSWER',
  question: { en: 'Which?', ...text('Welches?') },
  answer: text('this'),
  distractors: Array.from({ length: count }, (_, index) => text(`d${index}`)),
})

test.each([
  ['the word’s own picture is enough', 'MC_IMAGE_CHOOSE_WORD', '1', 'MC_IMAGE_CHOOSE_WORD', [1, 2, 3, 4]],
  ['the word’s own picture is missing', 'MC_IMAGE_CHOOSE_WORD', '3', 'WRITE_WORD', []],
  ['too few other words have pictures', 'MC_WORD_CHOOSE_IMAGE', '1', 'WRITE_WORD', []],
  ['there is no translation to put together', 'DRAG_N_DROP_WORD_PARTS_TRANSLATION', '5', 'WRITE_WORD', []],
  ['nothing is needed', 'INTRODUCTION', '5', 'INTRODUCTION', []],
  ['the type is not for words', 'MC_QUESTION_CHOOSE_ANSWER', '1', 'WRITE_WORD', []],
])('if %s, %s with word %s is played as %s', async (_, type, id, played, options) => {
  const [item] = await validateExercises([{ type, word: id }], words, false)
  expect([item.type, item.word.getId()]).toEqual([played, Number(id)])
  expect(item.possibleAnswers.map((answer) => answer.getId()).sort()).toEqual(options)
})

test('a lesson asks no word by ear in silent mode', async () => {
  const heard = [word(6, { Soundfile: '/p1.png' }), ...words]
  const content = ['MC_AUDIO_CHOOSE_WORD', 'TRANSLATION_AUDIO', 'INTRODUCTION'].map((type) => ({ type, word: '6' }))
  const typesOf = async (isSilent: boolean) =>
    (await validateExercises(content, heard, isSilent)).map(({ type }) => type)
  expect(await typesOf(false)).toEqual(['MC_AUDIO_CHOOSE_WORD', 'TRANSLATION_AUDIO', 'INTRODUCTION'])
  expect(await typesOf(true)).toEqual(['WRITE_WORD', 'WRITE_WORD', 'INTRODUCTION'])
})

test('questions of a lesson get ids of their own, and items that can’t be played are left out', async () => {
  const content = [question(5), { type: 'WRITE_WORD', word: '77' }, question(2), question(3)]
  const items = await validateExercises(content, words, false)
  expect(items.map((item) => item.word.getId())).toEqual([9000, 9009])
  expect(items.map(({ possibleAnswers }) => new Set(possibleAnswers).size)).toEqual([4, 4])
  expect([items[0].word.getPhrase(), items[0].word.getWord()]).toEqual(['Which?', 'this'])
  expect(items.every((item) => item.possibleAnswers.includes(item.word))).toBe(true)
})

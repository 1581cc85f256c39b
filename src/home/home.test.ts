import { WordModel } from '#/core/records/WordModel'
import { nextReviewStage } from './appReview'
import { decideStart } from './startDecision'
import { waysIntoTraining } from './waysIntoTraining'
import {
  isClosed,
  noChoice,
  sectionBox,
  toggleSection,
  toggleWord,
  type WordSection,
  wordsOfChoice,
} from './wordChoice'

const word = (id: number, phase = 1, disabled = false) =>
  WordModel._createFromRow({ ID: id, Phase: phase, Disabled: disabled })
const section = (id: string, data: WordModel[]): WordSection => ({
  id,
  title: 'same',
  progress: 0,
  maxProgress: 0,
  data,
})
const many = (first: number, count: number) => Array.from({ length: count }, (_, index) => word(first + index))

test('the first picked word decides which others can be picked', () => {
  const [fresh, known, off] = [word(1), word(2, 5), word(3, 5, true)]
  const mixed = section('a', [fresh, known, off])
  const choice = toggleWord(noChoice, mixed, known)
  expect(choice.kind).toBe('deactivate')
  expect([fresh, known, off].map((one) => isClosed(choice, one))).toEqual([true, false, true])
  expect(sectionBox(choice, mixed)).toBe('all')
  expect(toggleWord(choice, mixed, known)).toBe(noChoice)
})

test('toggleSection tells sections of the same name apart, and picks at most 30 words', () => {
  const [first, second] = [section('a', many(1, 25)), section('b', many(100, 10))]
  const one = toggleSection(noChoice, first)
  const both = toggleSection(one, second)
  expect(wordsOfChoice(both)).toHaveLength(30)
  expect(sectionBox(both, second)).toBe('some')
  expect(isClosed(both, second.data[9])).toBe(true)
  expect(sectionBox(both, section('c', many(200, 2)))).toBeUndefined()
  expect(wordsOfChoice(toggleSection(both, first))).toHaveLength(5)
})

test('toggleSection picks known words if a section has no new ones', () => {
  expect(toggleSection(noChoice, section('a', [word(1, 5, true), word(2, 3)])).kind).toBe('deactivate')
  expect(toggleSection(noChoice, section('a', []))).toBe(noChoice)
})

const nothing = { isMultimedia: false, useWordsFromPreviousSubtopic: false, newWordsOtherTopic: false }
const words = many(1, 2)
test.each([
  ['lesson', 0, 9, { isMultimedia: true }],
  ['repeat topic', 3, 3, { isMultimedia: true }],
  ['ask for other repetitions', 0, 80, {}],
  ['ask what to repeat', 3, 80, {}],
  ['topic finished', 0, 0, { useWordsFromPreviousSubtopic: true }],
  ['new words', 0, 0, { wordsForTraining: words }],
  ['great work', 0, 0, {}],
] as const)(
  'decideStart returns "%s" with %i words due in the topic and %i everywhere',
  (step, due, dueEverywhere, next) => {
    expect(decideStart(due, dueEverywhere, { ...nothing, wordsForTraining: [], ...next })).toBe(step)
  },
)

test.each([
  ['opens', 2, 'TrainingSessionManager'],
  ['shows a popup instead if the app can play none of it', 0, 'NavigateablePopupCenter'],
])('a lesson %s', (_, maxProgress, route) => {
  const navigate = jest.fn()
  const { openSubtopic } = waysIntoTraining({ navigation: { navigate } } as never)
  openSubtopic({ id: 'a', exercise: {}, maxProgress } as never)
  expect(navigate).toHaveBeenCalledWith(route, expect.anything())
})

test.each([
  [0, 100, 0],
  [0, 101, 1],
  [0, 600, 2],
  [3, 5000, 3],
])('nextReviewStage at stage %i with a score of %i returns %i', (stage, score, next) => {
  expect(nextReviewStage(stage, score)).toBe(next)
})

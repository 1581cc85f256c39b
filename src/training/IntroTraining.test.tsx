import { WordModel } from '#/core/records/WordModel'
import { sortRepetitionWords } from './IntroTraining'
import { makeSubtopic } from './testing/testLearner'

jest.mock('#/platform/keyValueStore', () => jest.requireActual('#/storage/testing/deviceDouble'))

test('sortRepetitionWords groups words by subtopic, or in a single group if the course has none', () => {
  const words = [7, 2, 1].map((ID) => WordModel.createFromObject({ ID }, 'en'))
  const list = (subtopics: ReturnType<typeof makeSubtopic>[]) =>
    sortRepetitionWords({ words, subtopics }).map((group) => [
      group.subtopic?.id,
      ...group.words.map((word) => word.getId()),
    ])
  const lesson = makeSubtopic('film', null)
  expect(list([makeSubtopic('a', [1, 3]), lesson, makeSubtopic('b', [4, 3]), makeSubtopic('c', [7, 3])])).toEqual([
    ['a', 2, 1],
    ['c', 7],
  ])
  expect(list([])).toEqual([[undefined, 7, 2, 1]])
})

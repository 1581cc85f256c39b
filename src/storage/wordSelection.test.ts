import { WordModel } from '#/core/records/WordModel'
import { entries } from './testing/deviceDouble'
import { logger, makeUser, rowsOf, service, storeProgress } from './testing/testService'

const DAY = 86_400_000
const HOUR = 3_600_000
const NOW = new Date(2024, 4, 6, 12).getTime()

beforeEach(() => {
  jest.spyOn(Date, 'now').mockReturnValue(NOW)
})

/** A course with packages of these sizes; the first half of its words belongs to topic A, the rest to B. */
async function storeCourse(sizes: readonly number[], newSetsCount = 0) {
  const packages = sizes.flatMap((size, index) => Array<number>(size).fill(index + 1))
  const words = packages.map((Package, index) => ({
    ID: index + 1,
    Word: `word${index + 1}`,
    Package,
    Topic: index < packages.length / 2 ? 'A' : 'B',
    Subtopic: `part ${index < packages.length / 2 ? 1 : 2}`,
    Transen: `meaning${index + 1}`,
  }))
  await service.updateWords('English', 'Basic', words)
  await service.databaseConnector.createTable('DBUser1', 'UserLanguages', [])
  const course = { Language: 'English', Title: 'Basic', NewSetsCount: newSetsCount }
  await service.databaseConnector.insertIfNotExists('DBUser1', 'UserLanguages', course)
}

const choose = async (options: { only?: boolean; topic?: string; part?: string; ofPackage?: number } = {}) => {
  const { only = false, topic = '', part = '', ofPackage } = options
  const round = await service.getWordsForPractice(1, 'English', 'Basic', only, topic, part, ofPackage)
  return { ...round, words: round.words.map((word) => word.getId()).sort((one, other) => one - other) }
}

const times = <T>(count: number, item: T) => Array<T>(count).fill(item)
const due = (phase: number) => [phase, -1] as const

test.each([
  [4, 4],
  [6, 3],
  [7, 4],
  [8, 4],
  [9, 5],
  [20, 5],
])('of %i new words a round takes %i', async (size, taken) => {
  await storeCourse([size])
  expect(await choose()).toEqual({
    isNewSet: true,
    noWordsDue: false,
    words: Array.from({ length: taken }, (_, index) => index + 1),
  })
})

test.each([
  [[7], [5, 6, 7]],
  // The first package has only one of them.
  [
    [7, 5],
    [7, 8, 9],
  ],
])('in packages of %j, a round of one subtopic takes only its own words', async (sizes, words) => {
  await storeCourse(sizes)
  expect(await choose({ part: 'part 2' })).toMatchObject({ words })
  expect(await choose({ topic: 'A', part: 'part 2' })).toMatchObject({ words })
})

test.each([
  ['new words when 5 are due', times(5, due(2)), 0, 'new'],
  ['due words when 6 are due', times(6, due(2)), 0, 'due'],
  ['due words when 6 are due, one of them reset', [due(1), ...times(5, due(2))], 0, 'due'],
  ['new words when 6 are due after a round of repetitions', times(6, due(2)), 1, 'new'],
  ['due words when 15 are due after a round of repetitions', times(15, due(2)), 1, 'due'],
  ['new words when 15 are due after two rounds of repetitions', times(15, due(2)), 2, 'new'],
  ['new words when 99 are due after three rounds of repetitions', times(99, due(2)), 3, 'new'],
  ['due words when 100 are due after many rounds of repetitions', times(100, due(2)), 50, 'due'],
  ['new words when all 100 due ones are learned', times(100, due(11)), 0, 'new'],
  ['new words when none are due', times(6, [5, 1] as const), 0, 'new'],
])('a round takes %s', async (_, progress, newSetsCount, kind) => {
  await storeCourse([progress.length, 3], newSetsCount)
  await storeProgress(1, 'EnglishBasic', progress)
  const { isNewSet, words } = await choose()
  const newWords = [1, 2, 3].map((place) => progress.length + place)
  if (kind === 'new') expect(words).toEqual(newWords)
  else expect(words).toHaveLength(Math.min(10, progress.length))
  expect(isNewSet).toBe(kind === 'new')
})

test('due words that the course no longer has don’t hold back new ones, and an empty course fails with code 100', async () => {
  await storeCourse([6, 3])
  await storeProgress(1, 'EnglishBasic', times(6, due(2)))
  await service.databaseConnector.deleteTableRows('EnglishBasic', 'Words', { ID: 1 })
  expect(await choose()).toMatchObject({ words: [7, 8, 9] })

  await service.databaseConnector.dropTable('DBUser1EnglishBasic', 'UserProgress')
  await service.databaseConnector.deleteTableRows('EnglishBasic', 'Words')
  await expect(choose()).rejects.toMatchObject({ code: 100 })
})

test('when no new words are left, a round takes due ones, else others, else fails with code 100', async () => {
  await storeCourse([4])
  await storeProgress(1, 'EnglishBasic', [due(11), [3, 1], [1, 1], [2, 0]])
  expect(await choose()).toEqual({ isNewSet: false, noWordsDue: false, words: [1] })
  expect(await choose({ only: true, topic: 'A' })).toMatchObject({ words: [1] })
  await expect(choose({ topic: 'B' })).rejects.toMatchObject({ code: 100, message: 'No more words to learn' })
  expect(await choose({ ofPackage: 1 })).toEqual({ isNewSet: false, noWordsDue: false, words: [1, 2, 3, 4] })

  await service.setDeactivatedForWords(1, 'EnglishBasic', await service.getWords('English', 'Basic'), true, false)
  await expect(choose()).rejects.toMatchObject({ code: 100 })
  await service.setDeactivatedForWords(1, 'EnglishBasic', await service.getWords('English', 'Basic'), false, false)
  await service.databaseConnector.deleteTableRows('DBUser1EnglishBasic', 'UserProgress', { WordID: 1 })
  await service.databaseConnector.deleteTableRows('EnglishBasic', 'Words', { ID: 1 })
  expect(await choose()).toEqual({ isNewSet: false, noWordsDue: true, words: [2] })
})

test('a word whose due date is far more than 15 days away counts as due', async () => {
  await storeCourse([3])
  await storeProgress(1, 'EnglishBasic', [
    [5, 30],
    // On a device whose clock is a little ahead.
    [5, 15.1],
    [11, 31],
  ])
  expect(await choose()).toMatchObject({ noWordsDue: false, words: [1] })
  expect(await service.getNumberOfDueWords(1, 'English', 'Basic', NOW)).toHaveLength(2)
  await answer(1)
  expect(await choose()).toMatchObject({ noWordsDue: false, words: [3] })
})

test('getWordsForPractice keeps the order of given words, and adds their phases and translations', async () => {
  await storeCourse([3])
  await storeProgress(1, 'EnglishBasic', [due(4)])
  const given = [3, 1].map((ID) => WordModel.createFromObject({ ID, Word: `word${ID}` }, 'en'))
  const round = await service.getWordsForPractice(1, 'English', 'Basic', false, '', '', 0, given)
  expect(round).toMatchObject({ isNewSet: true, noWordsDue: false })
  expect(round.words.map((word) => [word.getId(), word.getPhase(), word.getTranslation()])).toEqual([
    [3, 1, 'meaning3'],
    [1, 4, 'meaning1'],
  ])
})

const answer = async (id: number, isKnown = true, increase = false) => {
  const word = WordModel.createFromObject({ ID: id, Package: 9 }, 'en')
  await service.setWordProgress(1, 'English', 'Basic', word, isKnown, increase, 'A')
}

test.each([
  // phase before, known at once, due dates increased: phase after, due in
  [3, false, false, 4, 0],
  [3, false, true, 4, HOUR],
  [4, true, true, 5, 0],
  [4, false, false, 4, 0],
  [5, true, false, 6, DAY],
  [5, false, true, 5, 0],
  [9, true, false, 10, 15 * DAY],
  [11, true, false, 11, 15 * DAY],
])(
  'a right answer in phase %i (known: %s, increased: %s) leads to %i',
  async (phase, isKnown, increase, next, wait) => {
    await storeProgress(1, 'EnglishBasic', [due(phase), due(phase)])
    await answer(2, isKnown, increase)
    const [other, changed] = await rowsOf('DBUser1EnglishBasic', 'UserProgress')
    expect(changed).toMatchObject({ WordID: 2, Phase: next, DueDate: NOW + wait, Package: 9, Deactivated: null })
    expect(other).toMatchObject({ WordID: 1, Phase: phase, Package: 1 })
  },
)

test('answers and hints at the same moment are all kept', async () => {
  await service.addUserLanguage(makeUser(1), 'English', 'Basic')
  await Promise.all([
    answer(1),
    service.setHintStatus(1, 'English', 'Basic', 'DragAndDropMatch'),
    answer(2),
    answer(1),
    service.setHintStatus(1, 'English', 'Basic', 'DragAndDropMatch'),
  ])
  expect(await rowsOf('DBUser1EnglishBasic', 'UserProgress')).toMatchObject([
    { WordID: 1, Phase: 3 },
    { WordID: 2, Phase: 2 },
  ])
  expect(await service.getHintStatus(1, 'English', 'Basic')).toEqual(['DragAndDropMatch'])
  expect(entries.get('lastActivatedItemTopic1EnglishBasicA')).toBe('2')
})

test('an answer counts once, even if the user’s latest topic can’t be stored', async () => {
  await service.addUserLanguage(makeUser(1), 'English', 'Basic')
  const { AsyncStorageService } = jest.requireActual('./AsyncStorageService')
  const note = jest.spyOn(AsyncStorageService.prototype, 'setLastActivatedItemForTopic')
  note.mockRejectedValueOnce(new Error('disk full'))
  await answer(1)
  expect(note).toHaveBeenCalledTimes(1)
  expect(await rowsOf('DBUser1EnglishBasic', 'UserProgress')).toMatchObject([{ WordID: 1, Phase: 2 }])
})

test('reminders name a due word, or one of the next package', async () => {
  const user = makeUser(1)
  await storeCourse([1, 2])
  expect(await service.getRandomDueWord(user)).toBe('word1')
  await storeProgress(1, 'EnglishBasic', [due(3)])
  expect(await service.getRandomDueWord(user)).toBe('word1')
  expect(await service.getRandomWordNextPackage(user)).toMatch(/word[23]/)
  await service.updateWords('English', 'Basic', [{ ID: 1, Word: '(to) word1' }])
  expect(await service.getRandomDueWord(user)).toBe('')
  await expect(service.getRandomDueWord(makeUser(2))).rejects.toThrow()

  expect(await service.getWordsProgress(1, 'English', 'Basic', await service.getWords('English', 'Basic'))).toBe(3)
  expect(await service.getProgress(2, 'English', 'Basic')).toEqual([])
  expect(logger.logWarning).toHaveBeenCalledWith(expect.anything(), 'LOCALDATABASESERVICE_GET_PROGRESS_01')
})

import type { SubtopicRow, TopicRow } from './catalogue'
import { writeElsewhere } from './testing/deviceDouble'
import { makeUser, rowsOf, service, storeProgress } from './testing/testService'

const WORDS = [
  { ID: 1, Word: 'a', Package: 2, Topic: 'constructor' },
  { ID: 2, Word: 'b', Package: 1, Topic: 'Home' },
  { ID: 3, Word: 'c', Package: 2, Topic: 'Home' },
]
const storeWords = () => service.updateWords('English', 'Basic', WORDS)

const subtopic = (id: string, fields: Partial<SubtopicRow>): SubtopicRow => ({
  ...{ id, topicId: 't1', languageTitle: 'EnglishBasic', lastModified: 1, ordering: 1, name: { default: id } },
  ...fields,
})

test('points of subtopics come from words, exercises or media', async () => {
  await storeProgress(1, 'EnglishBasic', [
    [11, 1],
    [5, 1],
  ])
  writeElsewhere('subtopicProgress1', '{"exercise":2,"video":1}')
  const subtopics = [
    subtopic('words', { words: ['1', '2', '3', ''] }),
    subtopic('exercise', { exercise: { content: ['a', 'b', 'c'].map((type) => ({ type })) } }),
    subtopic('constructor', { exercise: {} }),
    subtopic('video', { words: ['1'], video: { path: {}, subtitlesPath: {} }, topicId: 't2' }),
    subtopic('empty', { words: null }),
  ]
  const points = await service.addSubtopicProgress(1, 'EnglishBasic', subtopics)
  expect(points).toBe(subtopics)
  expect(points.map(({ progress, maxProgress }) => [progress, maxProgress])).toEqual([
    [14, 40],
    [2, 3],
    [0, 0],
    [1, 1],
    [undefined, undefined],
  ])

  expect(await service.updateSubtopics(subtopics)).toBe(1)
  const topics = ['t1', 't2'].map((id) => ({ id, languageTitle: 'EnglishBasic' }) as TopicRow)
  expect(await service.addTopicProgress(1, 'EnglishBasic', topics)).toMatchObject([
    { progress: 16, maxProgress: 43, wordProgress: 16, wordMaxProgress: 43 },
    { progress: 1, maxProgress: 1, wordProgress: 1, wordMaxProgress: 1 },
  ])
  await service.updateTopics(topics)
  const skills = await service.getSkills(1, 'English', 'Basic')
  expect([skills.getGainedPoints(), skills.getTotalPoints()]).toEqual([17, 44])
})

test('exercises of unknown types and words that the course no longer has bring no points', async () => {
  await storeProgress(1, 'EnglishBasic', [
    [11, 1],
    [11, 1],
    [11, 1],
    // Withdrawn since.
    [11, 1],
  ])
  writeElsewhere('subtopicProgress1', '{"lesson":3}')
  const subtopics = [
    subtopic('words', { words: ['3', '4'] }),
    subtopic('lesson', {
      exercise: {
        content: [
          { type: 'WRITE_WORD', word: '1' },
          { type: 'WRITE_WORD', word: '4' },
          { type: 'MC_OF_TOMORROW', question: { default: '?' }, distractors: Array(3).fill({ default: '!' }) },
        ],
      },
    }),
    subtopic('nothing', { exercise: { content: [{ type: 'WRITE_WORD', word: '4' }] } }),
  ]
  const points = async () =>
    (await service.addSubtopicProgress(1, 'EnglishBasic', subtopics)).map(({ progress, maxProgress }) => [
      progress,
      maxProgress,
    ])
  // While the words are on their way, nobody knows which are missing.
  expect(await points()).toEqual([
    [20, 20],
    [3, 3],
    [0, 1],
  ])
  await storeWords()
  expect(await points()).toEqual([
    [10, 10],
    [1, 1],
    [0, 0],
  ])
})

test('words are summed up by topic and by package', async () => {
  await storeWords()
  await storeProgress(1, 'EnglishBasic', [
    [11, 1],
    [3, 1],
  ])
  const sums = (groups: Awaited<ReturnType<typeof service.getSubtopicProgressFromWords>>) =>
    [...groups].map(([key, group]) => [key, group.getSkill(), group.getMaxSkill(), group.getWordIds()])
  expect(sums(await service.getTopicProgress(1, 'English', 'Basic'))).toEqual([
    ['Home', 2, 18, [2, 3]],
    ['constructor', 9, 9, [1]],
  ])
  const packages = await service.getSubtopicProgressFromWords(1, 'English', 'Basic')
  expect(sums(packages)).toEqual([
    ['SUBUNIT1', 2, 10, [2]],
    ['SUBUNIT2', 10, 20, [1, 3]],
  ])
  expect(packages.get('SUBUNIT2')?.getName()).toMatch(/2/)

  await service.updateWords('English', '__fid__Mine', WORDS)
  const collected = await service.getSkills(1, 'English', '__fid__Mine')
  expect([collected.getGainedPoints(), collected.getTotalPoints()]).toEqual([0, 30])
  const undivided = await service.getSkills(1, 'English', 'Basic')
  expect([undivided.getGainedPoints(), undivided.getTotalPoints()]).toEqual([12, 30])
  expect(await service.getSubtopicProgressFromWords(1, 'English', 'None')).toEqual(new Map())
})

test('getRepetitionCount counts due words, but none that are deactivated or missing in the course', async () => {
  await storeWords()
  const count = (topic?: string) => service.getRepetitionCount(1, 'English', 'Basic', topic)
  expect([await count(), await count('Home')]).toEqual([0, 0])
  await storeProgress(1, 'EnglishBasic', [
    [3, -1],
    [3, -1],
    [3, 1],
    // A word that the course no longer has.
    [3, -1],
  ])
  expect([await count(), await count('Home')]).toEqual([2, 1])
  const words = await service.getWordsForLanguageTitle('EnglishBasic', ['2'])
  await service.setDeactivatedForWords(1, 'EnglishBasic', words, true, true)
  expect([await count(), await count('Home')]).toEqual([1, 0])
  expect(await service.getNumberOfDueWords(1, 'English', 'Basic', Date.now())).toHaveLength(2)

  const shown = await service.getWordsForSubtopic({ languageTitle: 'EnglishBasic', words: ['3', '2', '3'] }, 1)
  expect(shown.map((word) => [word.getId(), word.getPhase(), word.getDisabled()])).toEqual([
    [2, 1, true],
    [3, 3, false],
  ])
})

test('removeWordsAndProgresses deletes the progress of removed words, but none while the course has no words', async () => {
  await storeProgress(1, 'EnglishBasic', [
    [3, 1],
    [4, 1],
    [5, 1],
    // A word that another device has learnt and this one doesn't have yet.
    [6, 1],
  ])
  const remove = (ids: (number | string)[]) => service.removeWordsAndProgresses('English', 'Basic', ids, 1)
  const rows = () => rowsOf('DBUser1EnglishBasic', 'UserProgress')
  const left = async () => (await rows()).map((row) => [row.WordID, row.Package])
  await remove([1])
  await service.createWordsTable('English', 'Basic')
  await remove([1])
  expect(await left()).toHaveLength(4)
  await storeWords()
  await remove([])
  expect(await left()).toHaveLength(4)
  await remove(['2'])
  expect(await left()).toEqual([
    [1, 2],
    [3, 2],
    [4, 1],
  ])
  // The cloud hears of the new packages.
  expect((await rows()).flatMap((row) => (row.Moved ? row.WordID : []))).toEqual([1, 3])
})

test('courses that lack their words or topics are noticed, but personal ones need neither', async () => {
  const user = makeUser(1)
  const checks = async () => [
    await service.versionForEveryLanguageExists(user),
    await service.topicsAndSubtopicsForEveryLanguageExists(user),
  ]
  await service.addUserLanguage(user, 'English', '__fid__Mine')
  expect(await checks()).toEqual([true, true])
  await service.addUserLanguage(user, 'English', 'Basic')
  // The cloud may have more of it than the device's catalogue knows.
  expect(await checks()).toEqual([false, false])
  await service.noteMissingCourse('English', 'Basic')
  expect(await checks()).toEqual([true, false])
  const course = { language: 'English', title: 'Basic', items: 3 }
  await service.updateTargetLanguages([course as never])
  expect(await checks()).toEqual([false, true])
  await service.updateTargetLanguages([{ ...course, topics: true } as never])
  expect(await checks()).toEqual([false, false])
  await service.updateWordsVersion('English', 'Basic', 1)
  await service.updateTopics([{ id: 't1', languageTitle: 'EnglishBasic' } as TopicRow])
  await service.updateSubtopics([subtopic('s1', {})])
  expect(await checks()).toEqual([true, true])
})

test('getAllCourseTopics returns each activated topic once', async () => {
  const user = makeUser(1)
  await service.addCourseTopics(user, 'English', 'constructor', ['A', 'B'])
  await service.addCourseTopics(user, 'English', 'constructor', ['B'])
  expect(await service.getAllCourseTopics(user)).toEqual({ English: { constructor: { A: true, B: true } } })
  expect(await rowsOf('DBUser1', 'UserLanguagesTopics')).toHaveLength(2)
})

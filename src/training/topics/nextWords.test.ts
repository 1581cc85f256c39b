import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { WordModel } from '#/core/records/WordModel'
import { logger, makeUser, service, storeProgress } from '#/storage/testing/testService'
import { loadSubtopics } from './locks'
import { SubtopicsHelper, TopicsHelper } from './SubtopicsHelper'
import type { CourseSubtopic } from './subtopic'

jest.mock('#/platform/files')

const COURSE = 'EnglishBasic'
const needs = (subtopicId: string, requiredProgress: number) => ({ requiredProgress: { subtopicId, requiredProgress } })

const subtopic = (id: string, ordering: number, fields: object = {}): CourseSubtopic => ({
  ...{ id, ordering, topicId: 't1', languageTitle: COURSE, lastModified: 1, name: { default: id } },
  ...fields,
})
const ids = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, index) => `${first + index}`)

async function store(subtopics: CourseSubtopic[]) {
  const words = ids(1, 30).map((id) => ({ ID: Number(id), Word: `word${id}`, Package: 1 }))
  await service.updateWords('English', 'Basic', words)
  await service.updateSubtopics(subtopics)
  await service.addUserLanguage(makeUser(1), 'English', 'Basic')
}

test('checkPreRequisites unlocks a subtopic once the required progress is reached', async () => {
  const subtopics = [
    subtopic('a', 1, { progress: 5, maxProgress: 10 }),
    subtopic('b', 2, { preRequisites: needs('a', 0.5) }),
    subtopic('c', 3, { preRequisites: needs('a', 0.51) }),
    subtopic('d', 4, { preRequisites: needs('elsewhere', 1) }),
  ]
  SubtopicsHelper.checkPreRequisites(subtopics)
  expect(subtopics.map(({ locked }) => Boolean(locked))).toEqual([false, false, true, false])
  expect(subtopics[2]).toMatchObject({ lockedReason: 'progress', lockedTitle: 'a', lockedReasonSubtopic: { id: 'a' } })

  subtopics[0].progress = 6
  expect(SubtopicsHelper.getAllLockedSubtopics(subtopics)).toEqual([])
  expect(SubtopicsHelper.checkPreRequisites(subtopics)[2]).not.toHaveProperty('locked')
})

test('isDownloadUnfinished returns true for a missing picture only while a package is still to come', async () => {
  const course = UserLanguageModel.createFromObject({ Language: 'English', Title: 'Basic' })
  const word = WordModel._createFromRow({ ID: 1, Word: 'apple', Picture: '/English/Basic/apple.png' })
  const isUnfinished = () => SubtopicsHelper.isDownloadUnfinished(logger as never, course, [word])
  await service.saveAvailableCoursePackages('English', 'Basic', 'images', { 1: 'a.zip', 2: 'b.zip' })
  await service.markPackageAsDownloaded('English', 'Basic', '1', 'images')
  expect(await isUnfinished()).toBe(true)
  await service.markPackageAsDownloaded('English', 'Basic', '2', 'images')
  expect(await isUnfinished()).toBe(false)
})

describe('the next words', () => {
  const find = async (...options: [passLocked?: boolean, topicId?: string]) => {
    const subtopics = await loadSubtopics(service, 1, COURSE, options[1])
    const next = await TopicsHelper.getNextWordsForTraining(subtopics, 1, COURSE, logger as never, ...options)
    return { ...next, words: next.wordsForTraining.map((word) => word.getId()), from: next.currSubtopic.id }
  }
  const learn = (id: number) =>
    service
      .getWordsForLanguageTitle(COURSE, [id])
      .then(([word]) => service.setWordProgress(1, 'English', 'Basic', word, true, true))

  test('follow the last one learnt, then come from later subtopics, and finally are those left out', async () => {
    await store([subtopic('a', 1, { words: ids(1, 7) }), subtopic('b', 2, { words: ids(8, 10) })])
    expect(await find()).toMatchObject({ words: [1, 2, 3, 4, 5], from: 'a' })
    await learn(3)
    expect(await find()).toMatchObject({ words: [4, 5, 6, 7], from: 'a' })
    await learn(7)
    expect(await find()).toMatchObject({ words: [8, 9, 10], from: 'b' })
    for (const id of [8, 9, 10]) await learn(id)
    expect(await find()).toMatchObject({ words: [1, 2, 4, 5, 6], useWordsFromPreviousSubtopic: true })
  })

  test('are those left out in the current subtopic if the next one is locked', async () => {
    await store([
      subtopic('a', 1, { words: ids(1, 3) }),
      subtopic('b', 2, { words: ['4'], preRequisites: needs('a', 1) }),
    ])
    await learn(3)
    expect(await find(true)).toMatchObject({ words: [1, 2], from: 'a', useWordsFromPreviousSubtopic: true })
  })

  test('wait for a lesson that was never opened, and end at a lock', async () => {
    await store([
      subtopic('a', 1, { words: ['1'] }),
      subtopic('film', 2, { video: { path: {}, subtitlesPath: {} } }),
      subtopic('b', 3, { words: ['2'], preRequisites: needs('a', 1) }),
      subtopic('c', 4, { words: ['3'] }),
    ])
    await learn(1)
    expect(await find()).toMatchObject({ words: [], from: 'film', isMultimedia: true })
    const subtopics = await loadSubtopics(service, 1, COURSE)
    subtopics[1].progress = 1
    const search = (passLocked: boolean) =>
      TopicsHelper.getNextWordsForTraining(subtopics, 1, COURSE, logger as never, passLocked)
    expect(await search(false)).toMatchObject({ wordsForTraining: [], lockedSubtopic: true, currSubtopic: { id: 'b' } })
    expect(await search(true)).toMatchObject({ currSubtopic: { id: 'c' } })
  })

  test('come from another topic when one is finished, but not from a locked one', async () => {
    const topic = (id: string, ordering: number, fields: object = {}) => ({
      id,
      ordering,
      languageTitle: COURSE,
      lastModified: 1,
      name: { default: id },
      ...fields,
    })
    const rule = { requiredProgress: { topicId: 't1', requiredProgress: 1 } }
    await service.updateTopics([topic('t1', 1), topic('t2', 2, { preRequisites: rule }), topic('t3', 3)])
    await store([
      subtopic('a', 1, { words: ['1'] }),
      subtopic('b', 1, { words: ['2'], topicId: 't2' }),
      subtopic('c', 1, { words: ['3'], topicId: 't3' }),
    ])
    await storeProgress(1, COURSE, [[2, 1]])
    expect(await find(true, 't1')).toMatchObject({ words: [3], from: 'c', currTopicId: 't3', newWordsOtherTopic: true })
  })
})

import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { makeStore, makeUser } from '#/core/testing/makeStore'
import { LocalDatabaseService, logger, service } from '#/storage/testing/testService'
import type { CourseSubtopic } from '../topics/subtopic'

export const COURSE = 'EnglishBasic'

const numbers = (count: number, first = 1) => Array.from({ length: count }, (_, index) => first + index)

/** A subtopic of the course that `makeLearner` stores, with so many words from `first` on; or a lesson. */
export const makeSubtopic = (id: string, words: [first: number, count: number] | null, fields: object = {}) =>
  ({
    ...{ id, topicId: 't1', languageTitle: COURSE, lastModified: 1, ordering: 1, name: { default: id } },
    ...(words && { words: numbers(words[1], words[0]).map(String) }),
    ...fields,
  }) as CourseSubtopic

/** For tests: a store whose user learns a course of forty words. Storage is real, on a device double. */
export async function makeLearner(subtopics: CourseSubtopic[] = [], hasSubtopics = subtopics.length > 0) {
  const { store } = makeStore()
  const user = await service.createNewUser(makeUser(0, '', { Name: 'Ann', OnboardingCompleted: true }))
  await store.setUser(user)
  store.setStatus = async () => {}
  store.milestonesService = {
    checkAndSetReachedMilestones: jest.fn(async () => {}),
    getReachedMilestoneByAction: jest.fn(async () => undefined),
  } as never

  const subtopicOf = (id: number) => subtopics.find(({ words }) => words?.includes(`${id}`))?.name.default ?? ''
  const words = numbers(40).map((ID) => ({
    ID,
    Word: `word${ID}`,
    Package: 1,
    Subtopic: subtopicOf(ID),
    Transen: `t${ID}`,
  }))
  await service.updateWords('English', 'Basic', words)
  await service.updateTargetLanguages([
    { language: 'English', title: 'Basic', items: 40, subtopics: hasSubtopics } as never,
  ])
  await service.updateTopics([
    { id: 't1', languageTitle: COURSE, ordering: 1, lastModified: 1, name: { default: 'Topic' } },
  ])
  await service.updateSubtopics(subtopics.map((subtopic, ordering) => ({ ...subtopic, ordering })))
  await service.addUserLanguage(user, 'English', 'Basic')
  await service.databaseConnector.createTable('DBUser1', 'Statistics', [])
  await service.databaseConnector.insertIfNotExists('DBUser1', 'Statistics', {
    Score: 0,
    TrainingsScore: 0,
    MatchesScore: 0,
  })
  await service.databaseConnector.createTable('DBUser1', 'LeaguesCourses', [])

  const userLanguage = UserLanguageModel.createFromObject({ Language: 'English', Title: 'Basic' })
  const targetLanguage = await service.getTargetLanguage('English', 'Basic')
  const course = { userLanguage, targetLanguage }
  store.stateContainer.dispatch({ type: 'SET_USER_COURSES_ASYNC', userCourses: [userLanguage] })
  store.stateContainer.dispatch({ type: 'SET_ACTIVE_USER_COURSE_ASYNC', activeUserCourse: course })
  return { store, course, words: await service.getWordsForLanguageTitle(COURSE, numbers(40)) }
}

export { LocalDatabaseService, logger, service }

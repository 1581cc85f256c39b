import type { ApplicationStore } from '#/core/ApplicationStore'
import { makeStore, makeUser } from '#/core/store/testStore'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { storeCourse } from './addCourse'

test('a course without its topics is taken, and one that can’t be stored is refused', async () => {
  const { logger } = makeStore().store
  const database = new LocalDatabaseService(logger)
  const user = await database.createNewUser(makeUser(0, 'a'))
  await database.createUserTablesWithoutUserLanguage(user)
  const store = { user, logger } as ApplicationStore
  const full = new Error('The disk is full')

  jest.spyOn(LocalDatabaseService.prototype, 'addCourseTopics').mockRejectedValue(full)
  await storeCourse(store, { language: 'Deutsch', title: 'Tourism', topics: ['hotel'] })
  jest.spyOn(LocalDatabaseService.prototype, 'addUserLanguage').mockRejectedValue(full)
  await expect(storeCourse(store, { language: 'Deutsch', title: 'Beginner', topics: [] })).rejects.toBe(full)
  expect((await database.getUserLanguages(user)).map((course) => course.getTitle())).toEqual(['Tourism'])
})

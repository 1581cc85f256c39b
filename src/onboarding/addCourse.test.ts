import type { ApplicationStore } from '#/core/ApplicationStore'
import { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { makeStore, makeUser } from '#/core/testing/makeStore'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { dropCourse, storeCourse } from './addCourse'

test('dropCourse removes a course, but not one that the user had before', async () => {
  const { store } = makeStore()
  const database = new LocalDatabaseService(store.logger)
  const user = await database.createNewUser(makeUser(0, 'b'))
  await database.createUserTablesWithoutUserLanguage(user)
  for (const title of ['Trip', 'Tourism']) await database.addUserLanguage(user, 'Deutsch', title)
  store.user = user
  const before = (await database.getUserLanguages(user)).filter((course) => course.getTitle() === 'Trip')
  for (const title of ['Trip', 'Tourism']) await dropCourse(store, { language: 'Deutsch', title }, before)
  expect((await database.getUserLanguages(user)).map((course) => course.getTitle())).toEqual(['Trip'])
})

test('storeCourse adds a course with or without its topics, and rejects if it can’t be stored', async () => {
  const { logger } = makeStore().store
  const database = new LocalDatabaseService(logger)
  const user = await database.createNewUser(makeUser(0, 'a'))
  await database.createUserTablesWithoutUserLanguage(user)
  const store = { user, logger } as ApplicationStore
  const full = new Error('The disk is full')

  const course = TargetLanguageModel.createFromObject({ topics: true })
  jest.spyOn(LocalDatabaseService.prototype, 'getTargetLanguage').mockResolvedValue(course)
  jest.spyOn(AsyncStorageService.prototype, 'getTargetLanguagesTopics').mockResolvedValue({ DeutschTrip: { sea: {} } })
  await storeCourse(store, { language: 'Deutsch', title: 'Trip' })
  expect(await database.getAllCourseTopics(user)).toEqual({ Deutsch: { Trip: { sea: true } } })

  jest.spyOn(LocalDatabaseService.prototype, 'addCourseTopics').mockRejectedValue(full)
  await storeCourse(store, { language: 'Deutsch', title: 'Tourism' })
  jest.spyOn(LocalDatabaseService.prototype, 'addUserLanguage').mockRejectedValue(full)
  await expect(storeCourse(store, { language: 'Deutsch', title: 'Beginner' })).rejects.toBe(full)
  expect((await database.getUserLanguages(user)).map((course) => course.getTitle())).toEqual(['Trip', 'Tourism'])
  expect(await new AsyncStorageService().getCurrentCourse()).toEqual({ language: 'Deutsch', title: 'Tourism' })
})

import { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { makeStore } from '#/core/testing/makeStore'
import { activateCourse } from './activateCourse'

const courseNamed = (Language: string) => ({
  userLanguage: UserLanguageModel.createFromObject({ Language, Title: 'Basic' }),
  targetLanguage: new TargetLanguageModel(),
})

test('activateCourse waits until the course is active, but no longer than five seconds', async () => {
  jest.useFakeTimers()
  const { store } = makeStore()
  const [english, german] = ['English', 'Deutsch'].map(courseNamed)
  const activate = (activeUserCourse: typeof english) =>
    store.stateContainer.dispatch({ type: 'SET_ACTIVE_USER_COURSE_ASYNC', activeUserCourse })
  activate(english)

  const waiting = activateCourse(store, german.userLanguage)
  activate(german)
  expect(await waiting).toBe(german)

  const inVain = activateCourse(store, english.userLanguage)
  await jest.advanceTimersByTimeAsync(5000)
  expect(await inVain).toBe(german)
})

import { reportError } from '#/platform/crashReports'
import type { ApplicationServices } from '../ApplicationServices'
import { logger } from '../Logger'
import { TargetLanguageModel } from '../records/TargetLanguageModel'
import { UserLanguageModel } from '../records/UserLanguageModel'
import { UserModel } from '../records/UserModel'
import { handIn } from '../services'
import { loadUserCourses, setActiveUserCourse } from './actions'
import { createTasks } from './rootTask'
import { stateContainer } from './stateContainer'

jest.mock('#/platform/crashReports')

const course = (Language: string, Title: string) => UserLanguageModel.createFromObject({ Language, Title })
const courses = [course('English', 'A1'), course('French', 'A1')]
const user = (ID: number) => UserModel.createFromObject({ ID })

const getUserLanguages = jest.fn(async (_user: UserModel) => courses)
const addFitnessAndSkills = jest.fn(async (_userId: number, list: UserLanguageModel[]) => list)
let remembered: { language: string; title: string } | null = null

const doubles = {
  createLocalDatabaseService: () => ({
    getUserLanguages,
    addFitnessAndSkills,
    getTargetLanguage: async (language: string, title: string) =>
      TargetLanguageModel._createFromRow({ language, title }),
  }),
  createAsyncStorageService: () => ({
    async getCurrentCourse() {
      const stored = remembered
      await pause(1)
      return stored
    },
    async setCurrentCourse(language: string, title: string) {
      remembered = { language, title }
    },
  }),
} as unknown as ApplicationServices

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))
/** On a busy machine, too: each turn lets through what the one before has made possible. */
async function settled() {
  for (let turn = 0; turn < 10; turn++) await pause(1)
}
const getCourses = () => stateContainer.getState().userCourses
const getActiveTitle = () => getCourses().activeUserCourse?.targetLanguage.getLanguage()

beforeAll(() => handIn({ ...doubles, loadTasks: async () => createTasks([]) }))

test('at the start, the current course becomes active without waiting for the others', async () => {
  addFitnessAndSkills
    .mockImplementationOnce(async (_, list) => list)
    .mockReturnValueOnce(new Promise<UserLanguageModel[]>(() => {}))
  stateContainer.dispatch(loadUserCourses(user(1)))
  await settled()
  expect(addFitnessAndSkills).toHaveBeenNthCalledWith(1, 1, [courses[0]])
  expect(getCourses()).toMatchObject({ loadingCourses: false, userCourses: courses })
  expect(getActiveTitle()).toBe('English')
})

test('the course that was open last becomes active, or else the first', async () => {
  stateContainer.dispatch(loadUserCourses(user(1)))
  expect(getCourses().loadingCourses).toBe(true)
  await settled()
  expect(getCourses()).toMatchObject({ loadingCourses: false, userCourses: courses })
  expect(getActiveTitle()).toBe('English')

  stateContainer.dispatch(setActiveUserCourse(courses[1]))
  await settled()
  expect(getActiveTitle()).toBe('French')
  expect(remembered).toEqual({ language: 'French', title: 'A1' })
  stateContainer.dispatch(loadUserCourses(user(1)))
  await settled()
  expect(getActiveTitle()).toBe('French')

  getUserLanguages.mockResolvedValueOnce([])
  stateContainer.dispatch(loadUserCourses(user(1)))
  await settled()
  expect(getCourses()).toMatchObject({ userCourses: [], activeUserCourse: null })
})

test('a course that is chosen while the courses load stays the chosen one', async () => {
  stateContainer.dispatch(loadUserCourses(user(1)))
  await pause(0)
  stateContainer.dispatch(setActiveUserCourse(courses[0]))
  await settled()
  expect(getActiveTitle()).toBe('English')
})

test('a failed load of courses is reported, and leaves the courses as they were', async () => {
  await logger.saveLogLevel(logger.LOG_LEVEL.ERROR)
  await logger.loadActiveLogLevel()
  const before = getCourses().userCourses
  const failure = new Error('broken')
  getUserLanguages.mockRejectedValueOnce(failure)
  stateContainer.dispatch(loadUserCourses(user(1)))
  await settled()
  expect(getCourses()).toMatchObject({ loadingCourses: false, userCourses: before })
  await settled()
  expect(reportError).toHaveBeenCalledWith(failure)
})

test('a slow load doesn’t bring back the courses of the user before', async () => {
  const slow = new Promise<UserLanguageModel[]>((resolve) => setTimeout(resolve, 20, [courses[0]]))
  getUserLanguages.mockReturnValueOnce(slow).mockResolvedValueOnce([courses[1]])
  stateContainer.dispatch(loadUserCourses(user(1)))
  stateContainer.dispatch(loadUserCourses(user(2)))
  await slow
  await settled()
  expect(getCourses().userCourses).toEqual([courses[1]])
})

import { ErrorConstants } from '#/core/ErrorConstants'
import { RegistrationModel } from '#/core/records/RegistrationModel'
import { SponsorModel } from '#/core/records/SponsorModel'
import { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { makeStore } from '#/core/testing/makeStore'
import { alert } from '#/platform/alerts'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { goOnWithCourseSelected, startWithNewUser } from './account'
import { type Flow, initialState, STAGE, type State } from './flow'

jest.mock('#/platform/alerts', () => ({ alert: jest.fn() }))
jest.mock('#/accounts/AuthService', () => ({
  AuthService: class {
    signInWithMail = async () => ({ uid: 'emil' })
  },
}))
jest.mock('#/placement/offerLanguageTest', () => ({ offerLanguageTest: async () => undefined }))
const mockCloud = {
  getUserDetails: jest.fn(),
  saveUserInitial: jest.fn(async () => {}),
  removeRegistrationsObject: jest.fn(async () => {}),
  syncUser: jest.fn(async () => {}),
}
jest.mock('#/backend/FirebaseDatabaseService', () => ({
  FirebaseDatabaseService: function service() {
    return mockCloud
  },
}))

const courses = ['A', 'B', 'C', 'D'].map((title) => ({ Language: 'Deutsch', Title: title }))

const content = { loadCoursesAndWords: jest.fn() }

function makeFlow(): Flow {
  const { store } = makeStore({ content, cloud: mockCloud })
  store.isConnected = true
  let state: State = {
    ...initialState,
    stage: STAGE.PROFILE,
    userName: 'Emil',
    sponsorID: 100_002,
    sponsors: { 100002: SponsorModel.createFromObject({ SponsorID: 100_002, CoursesV2: courses }, 'en') },
    registration: RegistrationModel.createFromParams('emil', 'emil@clinic.example', 'secret', 100_002, 5),
    availableCourses: courses.map(({ Language, Title }) =>
      TargetLanguageModel.createFromObject({ language: Language, title: Title, available: ['en'] }),
    ),
  }
  return {
    store,
    navigation: {} as Flow['navigation'],
    get state() {
      return state
    },
    change(changes) {
      state = { ...state, ...changes }
    },
  }
}

test('a prepared account is filled only if the cloud has no data of it, and once a course is chosen', async () => {
  const flow = makeFlow()
  const database = new LocalDatabaseService(flow.store.logger)
  mockCloud.getUserDetails.mockRejectedValueOnce(new Error('The connection broke'))
  await startWithNewUser(flow)
  expect(alert).toHaveBeenCalledTimes(1)
  expect(flow.state).toMatchObject({ stage: STAGE.PROFILE, goOnDisabled: false })
  expect(await database.getUsers()).toEqual([])

  mockCloud.getUserDetails.mockRejectedValue(ErrorConstants.FIREBASE.NO_USERDATA_STORED)
  await startWithNewUser(flow)
  expect(flow.state).toMatchObject({ stage: STAGE.CHOOSE_COURSE, goOnDisabled: false })
  await flow.store.requestSync(flow.store.user)
  for (const send of [mockCloud.saveUserInitial, mockCloud.syncUser]) expect(send).not.toHaveBeenCalled()

  // Another window starts, and clears away whoever hasn't finished.
  expect(await database.getUsers()).toEqual([])
  await goOnWithCourseSelected(flow, 'Deutsch', 'B')
  expect(flow.state.stage).toBe(STAGE.CONTENT_LOADING)
  expect(alert).toHaveBeenCalledTimes(1)
  const [user, ...others] = await database.getUsers()
  expect([user.getName(), user.getActive(), others]).toEqual(['Emil', true, []])
  expect((await database.getUserLanguages(user)).map((course) => course.getTitle())).toEqual(['B'])
  expect(mockCloud.saveUserInitial).toHaveBeenCalledWith(expect.objectContaining({}), 5)
  expect(mockCloud.removeRegistrationsObject).toHaveBeenCalledWith('emil')
})

test('choosing a course fails if the cloud doesn’t answer, and the next choice replaces the first', async () => {
  jest.useFakeTimers()
  const flow = makeFlow()
  mockCloud.getUserDetails.mockRejectedValue(ErrorConstants.FIREBASE.NO_USERDATA_STORED)
  await startWithNewUser(flow)
  jest.mocked(alert).mockClear()

  let answer = () => {}
  mockCloud.saveUserInitial.mockReturnValueOnce(
    new Promise((resolve) => {
      answer = resolve
    }),
  )
  void goOnWithCourseSelected(flow, 'Deutsch', 'A')
  await jest.advanceTimersByTimeAsync(15_000)
  expect(alert).toHaveBeenCalledTimes(1)
  expect(flow.state).toMatchObject({ stage: STAGE.CHOOSE_COURSE, goOnDisabled: false })
  answer()
  await jest.advanceTimersByTimeAsync(100)
  expect(flow.state.stage).toBe(STAGE.CHOOSE_COURSE)

  await goOnWithCourseSelected(flow, 'Deutsch', 'C')
  expect(flow.state.courses.map((course) => course.getTitle())).toEqual(['C'])
  jest.useRealTimers()
})

test('a new user whose community has few courses gets all of them, in the community’s order', async () => {
  const flow = makeFlow()
  const database = new LocalDatabaseService(flow.store.logger)
  for (const user of await database.getUsers()) await database.deleteUser(user.getId())
  mockCloud.getUserDetails.mockRejectedValue(ErrorConstants.FIREBASE.NO_USERDATA_STORED)
  const CoursesV2 = [courses[2], courses[0]]
  flow.change({ sponsors: { 100002: SponsorModel.createFromObject({ SponsorID: 100_002, CoursesV2 }, 'en') } })
  await startWithNewUser(flow)
  expect(flow.state.courses.map((course) => course.getTitle())).toEqual(['C', 'A'])
})

test('a user whose community has no course in their language goes on without one', async () => {
  const flow = makeFlow()
  const database = new LocalDatabaseService(flow.store.logger)
  for (const user of await database.getUsers()) await database.deleteUser(user.getId())
  mockCloud.getUserDetails.mockRejectedValue(ErrorConstants.FIREBASE.NO_USERDATA_STORED)
  const CoursesV2 = [{ Language: 'Deutsch', Title: 'Not in the catalogue' }]
  flow.change({ sponsors: { 100002: SponsorModel.createFromObject({ SponsorID: 100_002, CoursesV2 }, 'en') } })
  await startWithNewUser(flow)
  expect(flow.state).toMatchObject({ stage: STAGE.CONTENT_LOADING, courses: [] })
  // Its end is what the last stage waits for.
  expect(content.loadCoursesAndWords).toHaveBeenCalledTimes(1)
})

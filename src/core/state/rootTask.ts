import { runSaga, stdChannel } from 'redux-saga'
import { spawn, takeEvery } from 'redux-saga/effects'
import type { AsyncStorageService } from '#/storage/AsyncStorageService'
import type { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { Logger } from '../Logger'
import type { UserLanguageModel } from '../records/UserLanguageModel'
import type { ActionOf, AppAction } from './actions'
import type { StartTasks } from './stateContainer'

/** What the tasks need of higher folders. */
export interface TaskServices {
  createLocalDatabaseService(logger: Logger): LocalDatabaseService
  createAsyncStorageService(): AsyncStorageService
  isReminderActive(userId: number): Promise<boolean>
  isPushInviteActive(userId: number): Promise<boolean>
  /** The tasks of other folders. Each listens for its own actions as long as the app runs. */
  watchers: readonly (() => Generator)[]
}

interface Run {
  services: TaskServices
  database: LocalDatabaseService
  /** Does nothing once the same task runs anew: what this run has loaded may belong to a former user. */
  put(action: AppAction): void
  isLatest(): boolean
}

async function findActiveCourse({ services, database }: Run, courses: UserLanguageModel[]) {
  const remembered = await services.createAsyncStorageService().getCurrentCourse()
  const isRemembered = (course: UserLanguageModel) =>
    course.getLanguage() === remembered?.language && course.getTitle() === remembered?.title
  const userLanguage = courses.find(isRemembered) ?? courses[0]
  if (!userLanguage) return null
  const targetLanguage = await database.getTargetLanguage(userLanguage.getLanguage(), userLanguage.getTitle())
  return { userLanguage, targetLanguage }
}

/** The tasks of this folder, by the action that starts them. */
const tasks = {
  async LOAD_USER_COURSES({ user }: ActionOf<'LOAD_USER_COURSES'>, run: Run) {
    const { database, put } = run
    put({ type: 'SET_LOADING_COURSES_ASYNC', loadingCourses: true })
    try {
      const courses = await database.getUserLanguages(user)
      const userCourses = await database.addFitnessAndSkills(user.getId(), courses)
      put({ type: 'SET_USER_COURSES_ASYNC', userCourses })
      put({ type: 'SET_ACTIVE_USER_COURSE_ASYNC', activeUserCourse: await findActiveCourse(run, userCourses) })
    } finally {
      put({ type: 'SET_LOADING_COURSES_ASYNC', loadingCourses: false })
    }
  },

  async SET_ACTIVE_USER_COURSE({ userLanguage }: ActionOf<'SET_ACTIVE_USER_COURSE'>, run: Run) {
    const [language, title] = [userLanguage.getLanguage(), userLanguage.getTitle()]
    const targetLanguage = await run.database.getTargetLanguage(language, title)
    run.put({ type: 'SET_ACTIVE_USER_COURSE_ASYNC', activeUserCourse: { userLanguage, targetLanguage } })
    if (run.isLatest()) await run.services.createAsyncStorageService().setCurrentCourse(language, title)
  },

  async LOAD_USER_SETTINGS({ user }: ActionOf<'LOAD_USER_SETTINGS'>, { database, put }: Run) {
    put({ type: 'SET_USER_SETTINGS_ASYNC', userSettings: await database.getSettings(user.getId()) })
  },

  async LOAD_USER_STATISTICS({ user }: ActionOf<'LOAD_USER_STATISTICS'>, { database, put }: Run) {
    put({ type: 'SET_USER_STATISTICS_ASYNC', userStatistics: await database.getStatistics(user.getId()) })
  },

  async LOAD_USER_REMINDER({ user }: ActionOf<'LOAD_USER_REMINDER'>, { services, put }: Run) {
    put({ type: 'SET_USER_REMINDER_ASYNC', trainingReminder: await services.isReminderActive(user.getId()) })
  },

  async LOAD_USER_MATCH_REMINDER({ user }: ActionOf<'LOAD_USER_MATCH_REMINDER'>, { services, put }: Run) {
    put({ type: 'SET_USER_MATCH_REMINDER_ASYNC', matchReminder: await services.isPushInviteActive(user.getId()) })
  },
}

function* rootTask(services: TaskServices, dispatch: (action: AppAction) => unknown) {
  const latest: Record<string, object> = {}
  const start = async (action: AppAction) => {
    const logger = new Logger()
    const own = {}
    latest[action.type] = own
    const isLatest = () => latest[action.type] === own
    const run: Run = {
      services,
      database: services.createLocalDatabaseService(logger),
      put: (result) => void (isLatest() && dispatch(result)),
      isLatest,
    }
    const task = tasks[action.type as keyof typeof tasks] as (action: AppAction, run: Run) => Promise<void>
    await task(action, run).catch((error) => logger.logError(error))
  }
  yield takeEvery(Object.keys(tasks), start)
  for (const watcher of services.watchers) yield spawn(watcher)
}

/** To be given to `setTasks` of the state container, from a module that is loaded by itself. */
export const createTasks =
  (services: TaskServices): StartTasks =>
  ({ dispatch, getState }) => {
    const channel = stdChannel<AppAction>()
    runSaga({ channel, dispatch, getState }, rootTask, services, dispatch)
    return channel.put
  }

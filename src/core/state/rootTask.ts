import {
  createListenerMiddleware,
  type ListenerEffectAPI,
  type MiddlewareAPI,
  type ThunkDispatch,
} from '@reduxjs/toolkit'
import { runExclusive } from '#/basics/runExclusive'
import type { ApplicationServices } from '../ApplicationServices'
import { findCurrentCourse } from '../activeCourse'
import { logger } from '../Logger'
import type { UserLanguageModel } from '../records/UserLanguageModel'
import type { UserModel } from '../records/UserModel'
import { services } from '../services'
import type { ActionOf, ActionType, AppAction } from './actions'
import type { AppState, StartTasks } from './stateContainer'

type Dispatch = ThunkDispatch<AppState, unknown, AppAction>
export type TaskApi = ListenerEffectAPI<AppState, Dispatch>

/** Returns a `dispatch` that does nothing once another user is current. */
export const putFor =
  (user: UserModel, { dispatch, getState }: TaskApi) =>
  (action: AppAction): void => {
    if (getState().user.user.getId() === user.getId()) dispatch(action)
  }

/** Starts a task at every action of a type. What it throws is logged, and the next action starts it again. */
export type Listen = <Type extends ActionType>(
  type: Type,
  task: (action: ActionOf<Type>, api: TaskApi) => void | Promise<void>,
) => void

/** Adds the tasks of a folder. They listen as long as the app runs. */
export type Watcher = (listen: Listen) => void

interface Run {
  database: ReturnType<ApplicationServices['createLocalDatabaseService']>
  /** As it was when the run began. */
  state: AppState
  /** Does nothing once the same task runs anew: what this run has loaded may belong to a former user. */
  put(action: AppAction): void
  isLatest(): boolean
}

/** A choice that is made while the courses load must not be taken back by the one that was stored before. */
const inCourseTurn = <Result>(work: () => Promise<Result>) => runExclusive('activeCourse', work)

async function findActiveCourse({ database }: Run, courses: UserLanguageModel[]) {
  const userLanguage = await findCurrentCourse(services, courses)
  if (!userLanguage) return null
  const targetLanguage = await database.getTargetLanguage(userLanguage.getLanguage(), userLanguage.getTitle())
  return { userLanguage, targetLanguage }
}

/** The tasks of this folder, by the action that starts them. */
const tasks = {
  async LOAD_USER_COURSES({ user, inBackground }: ActionOf<'LOAD_USER_COURSES'>, run: Run) {
    const { database, put } = run
    if (!inBackground) put({ type: 'SET_LOADING_COURSES_ASYNC', loadingCourses: true })
    try {
      const userCourses = await database.getUserLanguages(user)
      const addSkills = (courses: UserLanguageModel[]) => database.addFitnessAndSkills(user.getId(), courses)
      // At a start, the home shows one course, and waits for none of the others.
      const isStart = run.state.userCourses.userCourses.length === 0
      if (!isStart) await addSkills(userCourses)
      await inCourseTurn(async () => {
        const activeUserCourse = await findActiveCourse(run, userCourses)
        if (isStart && activeUserCourse) await addSkills([activeUserCourse.userLanguage])
        put({ type: 'SET_USER_COURSES_ASYNC', userCourses })
        put({ type: 'SET_ACTIVE_USER_COURSE_ASYNC', activeUserCourse })
      })
      if (!isStart) return
      put({ type: 'SET_LOADING_COURSES_ASYNC', loadingCourses: false })
      await addSkills(userCourses)
      put({ type: 'SET_USER_COURSES_ASYNC', userCourses: [...userCourses] })
    } finally {
      put({ type: 'SET_LOADING_COURSES_ASYNC', loadingCourses: false })
    }
  },

  async SET_ACTIVE_USER_COURSE({ userLanguage }: ActionOf<'SET_ACTIVE_USER_COURSE'>, run: Run) {
    const [language, title] = [userLanguage.getLanguage(), userLanguage.getTitle()]
    await inCourseTurn(async () => {
      const targetLanguage = await run.database.getTargetLanguage(language, title)
      run.put({ type: 'SET_ACTIVE_USER_COURSE_ASYNC', activeUserCourse: { userLanguage, targetLanguage } })
      if (run.isLatest()) await services.createAsyncStorageService().setCurrentCourse(language, title)
    })
  },

  async LOAD_USER_SETTINGS({ user }: ActionOf<'LOAD_USER_SETTINGS'>, { database, put }: Run) {
    put({ type: 'SET_USER_SETTINGS_ASYNC', userSettings: await database.getSettings(user.getId()) })
  },

  async LOAD_USER_STATISTICS({ user }: ActionOf<'LOAD_USER_STATISTICS'>, { database, put }: Run) {
    put({ type: 'SET_USER_STATISTICS_ASYNC', userStatistics: await database.getStatistics(user.getId()) })
  },

  async LOAD_USER_REMINDER({ user }: ActionOf<'LOAD_USER_REMINDER'>, { put }: Run) {
    put({ type: 'SET_USER_REMINDER_ASYNC', trainingReminder: await services.isReminderActive(user.getId()) })
  },

  async LOAD_USER_MATCH_REMINDER({ user }: ActionOf<'LOAD_USER_MATCH_REMINDER'>, { put }: Run) {
    put({ type: 'SET_USER_MATCH_REMINDER_ASYNC', matchReminder: await services.isPushInviteActive(user.getId()) })
  },
}

const watchOwn: Watcher = (listen) => {
  for (const [type, task] of Object.entries(tasks))
    listen(type as ActionType, (action, { cancelActiveListeners, dispatch, getState, signal }) => {
      cancelActiveListeners()
      const isLatest = () => !signal.aborted
      const run: Run = {
        database: services.createLocalDatabaseService(logger),
        state: getState(),
        put: (result) => void (isLatest() && dispatch(result)),
        isLatest,
      }
      return (task as (action: object, run: Run) => Promise<void>)(action, run)
    })
}

/** Loaded late, by `loadTasks` of the services. */
export const createTasks =
  (watchers: readonly Watcher[]): StartTasks =>
  (connection) => {
    const onError = (error: unknown) => logger.logError(error)
    const { middleware, startListening } = createListenerMiddleware<AppState, Dispatch>({ onError })
    const listen: Listen = (type, task) =>
      startListening({ type, effect: (action, api) => task(action as ActionOf<typeof type>, api) })
    for (const watch of [watchOwn, ...watchers]) watch(listen)
    return middleware(connection as MiddlewareAPI<Dispatch, AppState>)((action) => action) as (
      action: AppAction,
    ) => void
  }

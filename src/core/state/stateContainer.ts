import { combineReducers, configureStore, type Middleware, Tuple } from '@reduxjs/toolkit'
import { services } from '../services'
import type { AppAction } from './actions'
import { challengeReducer, challengeV2Reducer, tickerReducer, userCoursesReducer, userReducer } from './reducers'

const reducer = combineReducers({
  userCourses: userCoursesReducer,
  user: userReducer,
  ticker: tickerReducer,
  challenge: challengeReducer,
  challengeV2: challengeV2Reducer,
})
export type AppState = ReturnType<typeof reducer>

export interface TaskConnection {
  dispatch(action: AppAction): unknown
  getState(): AppState
}
/** Starts the background tasks. Returns what passes them an action. */
export type StartTasks = (connection: TaskConnection) => (action: AppAction) => void

/** Before a retry to load the code of the tasks. */
const PAUSE_MS = 2000

let isLoading = false
let tellTasks: ((action: AppAction) => void) | undefined
let missed: AppAction[] = []

async function startTasks(connection: TaskConnection) {
  if (isLoading || !services.loadTasks) return
  isLoading = true
  try {
    const start = await services.loadTasks()
    const tell = start(connection)
    const actions = missed
    missed = []
    tellTasks = tell
    for (const action of actions) tell(action)
  } catch (error) {
    console.error('The background tasks could not be loaded', error)
    setTimeout(startTasks, PAUSE_MS, connection)
  } finally {
    isLoading = false
  }
}

/** Tasks see an action after the reducers. The code that runs them is loaded with the first one and misses none. */
const taskMiddleware: Middleware<object, AppState> = (connection) => (next) => (action) => {
  const result = next(action)
  if (tellTasks) tellTasks(action as AppAction)
  else {
    missed.push(action as AppAction)
    void startTasks(connection)
  }
  return result
}

/** What several screens show at the same time. Nothing of it is kept when the app ends. */
export const stateContainer = configureStore({
  reducer,
  // Records are classes, and tasks change the lists that they load before they hand them over.
  middleware: () => new Tuple(taskMiddleware),
  devTools: false,
})
export type StateContainer = typeof stateContainer

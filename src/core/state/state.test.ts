import { EventModel } from '../records/EventModel'
import { UserModel } from '../records/UserModel'
import { handIn } from '../services'
import { type AppAction, loadUserCourses } from './actions'
import { type StartTasks, stateContainer } from './stateContainer'

const { dispatch, getState } = stateContainer
const [a, b, c] = [1, 2, 3].map((timestamp) => EventModel.createFromObject({ Timestamp: timestamp }))

test('tasks are loaded with the first action, again after a failure, and get every action', async () => {
  jest.useFakeTimers()
  jest.spyOn(console, 'error').mockImplementation(() => {})
  const seen: unknown[] = []
  const start: StartTasks = (connection) => (action) => {
    seen.push([action.type, connection.getState().userCourses.loadingCourses])
  }
  handIn({ loadTasks: jest.fn(async () => start).mockRejectedValueOnce(new Error('offline')) })
  const user = UserModel.createDummyUser()
  dispatch(loadUserCourses(user))
  dispatch({ type: 'SET_LOADING_COURSES_ASYNC', loadingCourses: false })
  expect(seen).toEqual([])
  await jest.advanceTimersByTimeAsync(2000)
  dispatch({ type: 'UPDATE_EVENTS', user })
  expect(seen).toEqual([
    ['LOAD_USER_COURSES', false],
    ['SET_LOADING_COURSES_ASYNC', false],
    ['UPDATE_EVENTS', false],
  ])
  jest.useRealTimers()
})

test('the state has a copy of the user', () => {
  const user = UserModel.createDummyUser()
  user.setName('Zoë')
  dispatch({ type: 'SET_USER_ASYNC', user })
  user.setName('Another')
  expect(getState().user.user.getName()).toBe('Zoë')
  dispatch({ type: 'SET_USER_ASYNC' })
  expect(getState().user.user.getName()).toBe(UserModel.createDummyUser().getName())
})

test('the feed changes only the lists that an action names', () => {
  dispatch({
    type: 'SET_TICKER_EVENTS_ASYNC',
    generalNotifications: [b, c],
    sponsorNotifications: [c],
    sponsorEvents: [c],
  })
  dispatch({ type: 'PREPEND_TICKER_EVENTS_ASYNC', generalNotifications: [a], generalEvents: [] })
  dispatch({ type: 'SET_TICKER_EVENTS_ASYNC', sponsorEvents: [] })
  dispatch({ type: 'CLEAR_NOTIFICATIONS', category: 'SPONSOR' })
  expect(getState().ticker).toMatchObject({
    generalNotifications: [a, b, c],
    sponsorNotifications: [],
    sponsorEvents: [],
  })
})

test('an action that means nothing to a slice leaves it as the same object', () => {
  const before = getState()
  dispatch({ type: 'CLEAR_NOTIFICATIONS', category: 'OTHER' })
  dispatch({ type: 'UNKNOWN' } as unknown as AppAction)
  expect(getState()).toBe(before)

  dispatch({ type: 'SET_CHALLENGE_DATA_STANDINGS_ASYNC' })
  expect(getState().challenge).toMatchObject({
    standingsOverview: { place: 1, score: 0, participants: 1 },
    standings: [],
  })
  expect(getState().ticker).toBe(before.ticker)
})

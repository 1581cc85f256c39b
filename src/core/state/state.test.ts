import { EventModel } from '../records/EventModel'
import { UserModel } from '../records/UserModel'
import { type AppAction, loadUserCourses } from './actions'
import { setTasks, stateContainer } from './stateContainer'

const { dispatch, getState } = stateContainer
const [a, b, c] = [1, 2, 3].map((timestamp) => EventModel.createFromObject({ Timestamp: timestamp }))

test('tasks are loaded with the first action and miss none', async () => {
  const seen: unknown[] = []
  setTasks(async () => (connection) => (action) => {
    seen.push([action.type, connection.getState().userCourses.loadingCourses])
  })
  const user = UserModel.createDummyUser()
  dispatch(loadUserCourses(user))
  dispatch({ type: 'SET_LOADING_COURSES_ASYNC', loadingCourses: false })
  expect(seen).toEqual([])
  await new Promise((resolve) => setTimeout(resolve))
  dispatch({ type: 'UPDATE_EVENTS', user })
  expect(seen).toEqual([
    ['LOAD_USER_COURSES', false],
    ['SET_LOADING_COURSES_ASYNC', false],
    ['UPDATE_EVENTS', false],
  ])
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
  dispatch({ type: 'SET_TICKER_EVENTS_ASYNC', generalNotifications: [b, c], sponsorNotifications: [c], popups: [c] })
  dispatch({ type: 'PREPEND_TICKER_EVENTS_ASYNC', generalNotifications: [a], generalEvents: [] })
  dispatch({ type: 'SET_TICKER_EVENTS_ASYNC', popups: [] })
  dispatch({ type: 'CLEAR_NOTIFICATIONS', category: 'SPONSOR' })
  expect(getState().ticker).toMatchObject({ generalNotifications: [a, b, c], sponsorNotifications: [], popups: [] })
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

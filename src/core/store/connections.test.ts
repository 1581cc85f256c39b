import { onConnectivityChange } from '#/platform/connectivity'
import * as device from '#/platform/device'
import { makeStore, makeUser } from '../testing/makeStore'

jest.mock('#/platform/connectivity')

test('returning to the foreground renews the connection, and syncs the user and their courses', async () => {
  const subscriptions = [jest.fn(), jest.fn(), jest.fn()]
  for (const end of subscriptions) jest.mocked(onConnectivityChange).mockReturnValueOnce(end)
  let change = (_state: device.DeviceState) => {}
  jest.spyOn(device, 'onAppStateChange').mockImplementation((listener) => {
    change = listener
    return () => {}
  })
  const content = { addNewPersonalCourses: jest.fn(async () => false), loadCoursesAndWords: jest.fn(async () => true) }
  const { store, cloud } = makeStore({ content })
  const redraw = jest.fn()
  store.addRerenderHandler('Ticker', redraw)
  const dispatch = jest.spyOn(store.stateContainer, 'dispatch')

  store.initConnectionHandler()
  store.initAppStateChangeHandler()
  change('active') // nobody learns yet
  expect(subscriptions[0]).toHaveBeenCalledTimes(1)
  change('background')
  expect(subscriptions[1]).toHaveBeenCalledTimes(1)

  await store.setUser(makeUser(1, 'kora'))
  change('active')
  await new Promise((resolve) => setTimeout(resolve))
  expect(content.loadCoursesAndWords).toHaveBeenCalledTimes(1)
  expect(redraw).toHaveBeenCalledWith(true)
  expect(dispatch).toHaveBeenCalledWith(expect.objectContaining({ type: 'LOAD_USER_COURSES', inBackground: true }))

  const [connected] = jest.mocked(onConnectivityChange).mock.calls[2]
  connected(false)
  expect(store.isConnected).toBe(false)
  expect(store.services.setDatabaseOnline).toHaveBeenCalledWith(false)
  connected(true)
  await new Promise((resolve) => setTimeout(resolve))
  expect(content.loadCoursesAndWords).toHaveBeenCalledTimes(2)
  expect(cloud.syncUser).toHaveBeenCalledTimes(2)
})

test('a user who signs in while the app returns to the foreground stays signed in', async () => {
  const content = {
    addNewPersonalCourses: jest.fn(async () => {
      void store.setUser(makeUser(2))
      return false
    }),
  }
  const { store } = makeStore({ content })
  await store.setUser(makeUser(1))
  await store.handleAppState('active')
  await new Promise((resolve) => setTimeout(resolve))
  expect(store.user.getId()).toBe(2)
})

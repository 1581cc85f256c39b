const showNotification = jest.fn(async (_title: string) => {})
const register = jest.fn()

function openWindow() {
  let notifications = {} as typeof import('./notifications')
  jest.isolateModules(() => {
    notifications = require('./notifications')
  })
  notifications.onNotificationTap(() => {})
  return notifications
}

test('two windows show a due notification once: again after a failure, but never late', async () => {
  jest.useFakeTimers()
  jest.spyOn(console, 'warn').mockImplementation()
  const ready = new Promise((resolve) => register.mockImplementation(async () => resolve({ showNotification })))
  Object.assign(globalThis, { Notification: { permission: 'granted' } })
  Object.assign(navigator, { serviceWorker: { register, ready, addEventListener() {} } })
  const [{ schedule, getScheduled }] = [openWindow(), openWindow()]
  const plan = (id: string) => schedule({ id, title: id, body: '', at: Date.now(), weekly: true })

  register.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  showNotification.mockRejectedValueOnce(new TypeError('Failed to show'))
  await plan('reminder')
  await jest.advanceTimersByTimeAsync(100_000)
  expect(showNotification.mock.calls.map(([title]) => title)).toEqual(['reminder', 'reminder'])

  register.mockImplementationOnce(() => new Promise((resolve) => setTimeout(resolve, 150_000)))
  await plan('invitation')
  await jest.advanceTimersByTimeAsync(200_000)
  expect(showNotification).toHaveBeenCalledTimes(2)
  // Next week's.
  expect(await getScheduled()).toMatchObject([{ id: 'reminder' }, { id: 'invitation' }])
})

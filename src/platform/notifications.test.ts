import * as expo from 'expo-notifications'
import { getScheduled, hasPermission, requestPermission, schedule } from './notifications'

jest.unmock('./notifications')
jest.mock('expo-notifications', () => {
  const planned = new Map<string, object>()
  return {
    IosAuthorizationStatus: { PROVISIONAL: 3 },
    PermissionStatus: { UNDETERMINED: 'undetermined' },
    getPermissionsAsync: jest.fn(async () => ({ granted: false, status: 'denied', canAskAgain: true })),
    requestPermissionsAsync: async () => ({ granted: false }),
    SchedulableTriggerInputTypes: { WEEKLY: 'weekly', DATE: 'date' },
    setNotificationHandler: () => {},
    cancelScheduledNotificationAsync: async (id: string) => void planned.delete(id),
    scheduleNotificationAsync: async (request: { identifier: string }) => void planned.set(request.identifier, request),
    getAllScheduledNotificationsAsync: async () => [...planned.values()],
  }
})

const DAY = 86_400_000
const triggers = async () => (await expo.getAllScheduledNotificationsAsync()).map(({ trigger }) => trigger)

test('a weekly notification begins at its time, also when that is more than a week ahead', async () => {
  // A Monday. In Europe, that week is an hour longer than others.
  const daysLater = (days: number) => new Date(2026, 9, 19 + days, 10, 30, 20).getTime()
  jest.useFakeTimers({ now: daysLater(0) })
  const plan = { id: 'reminder', title: 'Learn', body: 'Now', weekly: true, data: { type: 'reminder' } }

  for (const [days, weekday] of [
    [2, 4],
    [7, 2],
  ]) {
    await schedule({ ...plan, at: daysLater(days) })
    expect(await triggers()).toMatchObject([{ type: 'weekly', weekday, hour: 10, minute: 30 }])
  }

  // The clocks change after the first week.
  jest.setSystemTime(daysLater(-8))
  const at = daysLater(0)
  await schedule({ ...plan, at })
  expect(await triggers()).toMatchObject([0, 7, 14, 21].map((days) => ({ type: 'date', date: daysLater(days) })))
  expect(await getScheduled()).toEqual([{ ...plan, at }])

  await schedule({ ...plan, at: Date.now() + DAY, weekly: false })
  expect(await triggers()).toHaveLength(1)
})

test('hasPermission on Android is undefined until the user is asked, unless notifications are off for the app', async () => {
  const off = { granted: false, status: 'denied', canAskAgain: false }
  jest.mocked(expo.getPermissionsAsync).mockResolvedValueOnce(off as never)
  expect(await hasPermission()).toBe(false)
  expect(await hasPermission()).toBeUndefined()
  expect(await requestPermission()).toBe(false)
  expect(await hasPermission()).toBe(false)
})

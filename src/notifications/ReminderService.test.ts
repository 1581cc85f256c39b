import type { Logger } from '#/core/Logger'
import { makeStore } from '#/core/testing/makeStore'
import { getScheduled, hasPermission, schedule } from '#/platform/notifications'
import { nextSlots, ReminderService } from './ReminderService'

const logger = {
  addNotificationLoggingRequest: (notification: unknown) => notification,
  logEvent: jest.fn(),
  setUserProperties: jest.fn(),
} as unknown as Logger

const days = (...chosen: number[]) => Array.from({ length: 7 }, (_, day) => chosen.includes(day))
const at = (day: number, hour: number, minute = 0) => new Date(2026, 0, 4 + day, hour, minute) // a Sunday

test.each([
  ['later today', at(3, 17), days(3), [at(3, 18, 30)]],
  ['a time that has passed', at(3, 19), days(3), [at(10, 18, 30)]],
  ['this very minute', at(3, 18, 30), days(3), [at(10, 18, 30)]],
  ['two days', at(3, 19), days(1, 4), [at(4, 18, 30), at(8, 18, 30)]],
])('nextSlots returns the first reminder of each weekday: %s', (_, now, weekdays, slots) => {
  expect(nextSlots(new Date(2025, 6, 1, 18, 30), weekdays, now)).toEqual(slots)
})

test('saveAndSetReminders replaces earlier reminders, and clearReminders cancels them', async () => {
  const service = new ReminderService()
  expect(await service.isReminderActive(1)).toBe(false)
  await service.saveAndSetReminders(1, new Date(), days(0, 1, 2), logger)
  jest.spyOn(Date, 'now').mockReturnValue(1)
  await service.saveAndSetReminders(1, at(0, 18, 30), days(1, 4), logger)
  jest.mocked(Date.now).mockRestore()
  // A tap on one isn't taken for that on the other.
  expect(new Set((await getScheduled()).map(({ data }) => JSON.stringify(data))).size).toBe(2)
  const ids = async () => (await getScheduled()).map(({ id }) => id.slice(-2)).sort()
  expect(await ids()).toEqual(['_1', '_4'])
  expect(jest.mocked(schedule).mock.lastCall?.[0].data).toMatchObject({ type: 'reminder' })
  expect(await service.isReminderActive(1)).toBe(true)
  expect((await service.getReminderTime(1)).getHours()).toBe(18)
  jest.mocked(hasPermission).mockResolvedValueOnce(false)
  expect(await service.isReminderActive(1)).toBe(false)
  await service.saveNoReminderIfNotExisting(1)
  expect(await service.getReminderWeekdays(1)).toEqual(days(1, 4))
  await service.clearReminders()
  expect(await ids()).toEqual([])
})

test('the default time for reminders is when the app was opened', async () => {
  jest.useFakeTimers({ now: at(1, 18, 30) })
  await makeStore().store.handleAppState('active')
  jest.setSystemTime(at(1, 18, 45))
  const time = await new ReminderService().getReminderTime(2)
  jest.useRealTimers()
  expect([time.getHours(), time.getMinutes()]).toEqual([18, 30])
})

import { risingTime } from '#/backend/risingTime'
import { runExclusive } from '#/basics/runExclusive'
import type { Logger } from '#/core/Logger'
import { lastOpened } from '#/core/lastOpened'
import type { SponsorReminder } from '#/core/records/SponsorModel'
import { cancel, hasPermission, type PlannedNotification, schedule } from '#/platform/notifications'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { t } from '#/texts/texts'
import { CHANNEL, makeChannel } from './channel'
import { planIfAllowed } from './planIfAllowed'
import { readTimeOfDay, storeTimeOfDay, timeAt } from './timeOfDay'

/** By the day of the week, from Sunday on. */
export type Weekdays = readonly boolean[]

export const DEFAULT_WEEKDAYS: Weekdays = Array(7).fill(true)
export const REMINDER_NO_WEEKDAYS: Weekdays = Array(7).fill(false)
/** Only its hour and minute count. */
export const defaultReminderTime = () => timeAt(...lastOpened.clock)

const TRAINING = 'QuorvoTrainingReminderNotification'
const SPONSOR = 'QuorvoSponsorReminderNotification'
const MOST_SPONSOR_REMINDERS = 6
const DAY = 86_400_000

const weekdaysKey = (userId: number) => `reminders.weekdays.${userId}`
const timeKey = (userId: number) => `reminders.time.${userId}`

/** The next moment of each chosen weekday at the time of day; today's only while it is still ahead. */
export function nextSlots(time: Date, weekdays: Weekdays, now = new Date()): Date[] {
  const slots = Array.from({ length: 8 }, (_, days) => {
    const slot = new Date(now)
    slot.setDate(now.getDate() + days)
    slot.setHours(time.getHours(), time.getMinutes())
    return slot
  })
  const isAhead = slots[0] > now
  return (isAhead ? slots.slice(0, 7) : slots.slice(1)).filter((slot) => weekdays[slot.getDay()])
}

/** Reminds of the training every week, and of the sponsor's messages. It keeps no state: make one where it is needed. */
export class ReminderService {
  private readonly entries = new AsyncStorageService()

  /** Doesn't ask for permission: the caller has done so. */
  async saveAndSetReminders(userId: number, time: Date, weekdays: Weekdays, logger: Logger): Promise<void> {
    await this.entries.setItem(weekdaysKey(userId), weekdays)
    await storeTimeOfDay(this.entries, timeKey(userId), time)
    const isActive = weekdays.some(Boolean)
    logger.setUserProperties({ reminder: isActive ? 'active' : 'inactive' })
    logger.logEvent(isActive ? 'ACTIVATED_REMINDER' : 'DEACTIVATED_REMINDER')
    await planIfAllowed(() => this.plan(userId, logger))
  }

  /** From what is stored. */
  private plan(userId: number, logger: Logger): Promise<void> {
    return runExclusive('reminders', async () => {
      const [time, weekdays] = [await this.getReminderTime(userId), await this.getReminderWeekdays(userId)]
      await this.clearReminders()
      await this._scheduleNotifications(time, weekdays, logger)
    })
  }

  async saveNoReminderIfNotExisting(userId: number): Promise<void> {
    if (!(await this.weekdayRemindersExist(userId)))
      await this.entries.setItem(weekdaysKey(userId), REMINDER_NO_WEEKDAYS)
  }

  async isReminderActive(userId: number): Promise<boolean> {
    try {
      const weekdays = await this.entries.getItem<Weekdays>(weekdaysKey(userId))
      return Boolean(weekdays?.some(Boolean)) && (await hasPermission()) === true
    } catch {
      return false
    }
  }

  /** Plans them again, as after an update of the system. */
  async loadAndSetReminders(userId: number, logger: Logger): Promise<void> {
    try {
      await this.plan(userId, logger)
    } catch (error) {
      console.warn('The reminders could not be planned again', error)
    }
  }

  async weekdayRemindersExist(userId: number): Promise<boolean> {
    return Boolean(await this.entries.getItem(weekdaysKey(userId)))
  }

  async getReminderWeekdays(userId: number): Promise<Weekdays> {
    return (await this.entries.getItem<Weekdays>(weekdaysKey(userId)).catch(() => null)) ?? DEFAULT_WEEKDAYS
  }

  async getReminderTime(userId: number): Promise<Date> {
    return (await readTimeOfDay(this.entries, timeKey(userId)).catch(() => undefined)) ?? defaultReminderTime()
  }

  async clearReminders(): Promise<void> {
    await cancel(TRAINING)
    for (let day = 0; day < 7; day++) await cancel(`${TRAINING}_${day}`)
  }

  /** Each reaches the user only after its number of days without a new start. */
  async scheduleSponsorReminders(reminders: readonly SponsorReminder[], logger: Logger): Promise<void> {
    await this.clearSponsorReminders()
    await makeChannel()
    const now = Date.now()
    for (const [index, { fireInDays, title, content }] of reminders.slice(0, MOST_SPONSOR_REMINDERS).entries()) {
      const at = now + fireInDays * DAY
      const notification: PlannedNotification = {
        id: `${SPONSOR}_${index}`,
        title,
        body: content,
        at,
        weekly: true,
        channel: CHANNEL,
        data: { type: 'sponsorReminder', notificationKey: `sponsorReminder${index}${now}` },
      }
      await schedule(logger.addNotificationLoggingRequest(notification, 'sponsor_reminder_notification_shown'))
    }
  }

  async clearSponsorReminders(): Promise<void> {
    for (let index = 0; index < MOST_SPONSOR_REMINDERS; index++) await cancel(`${SPONSOR}_${index}`)
  }

  async _scheduleNotifications(time: Date, weekdays: Weekdays, logger: Logger): Promise<void> {
    await makeChannel()
    for (const slot of nextSlots(time, weekdays)) {
      const notification: PlannedNotification = {
        id: `${TRAINING}_${slot.getDay()}`,
        title: t('NOTIFICATION__REMINDER_TITLE'),
        body: t('NOTIFICATION__REMINDER_MESSAGE'),
        at: slot.getTime(),
        weekly: true,
        channel: CHANNEL,
        // A payload like the last one that was opened is ignored: hence the key.
        data: { type: 'reminder', notificationKey: `${risingTime()}` },
      }
      await schedule(logger.addNotificationLoggingRequest(notification, 'reminder_notification_shown'))
    }
  }
}

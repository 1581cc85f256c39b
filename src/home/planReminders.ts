import { activeCourseOf } from '#/core/activeCourse'
import { NotificationService } from '#/notifications/NotificationService'
import { PushInviteService } from '#/notifications/PushInviteService'
import { ReminderService } from '#/notifications/ReminderService'
import { onComeToFront } from '#/platform/device'
import { planSponsorReminders } from './checkSponsor'
import type { HomeStart } from './useHomeStart'

const HOUR = 3_600_000

/** What comes at a time of day. */
async function planClocks({ store }: HomeStart) {
  const course = activeCourseOf(store)
  const [id, reminders] = [store.user.getId(), new ReminderService()]
  if (course && (await reminders.weekdayRemindersExist(id)))
    await reminders.loadAndSetReminders(id, store.logger, course.getLanguage() === 'English')
  const invitations = new PushInviteService()
  if (await invitations.weekdayPushInvitesExist(id)) await invitations.loadAndSetPushInvites(store.user, store.logger)
}

/** Systems forget them, after an update for one. */
export async function planReminders(start: HomeStart): Promise<void> {
  await planClocks(start)
  void new NotificationService(start.store).scheduleNotifications('ticker')
}

/**
 * A phone may keep the app in its memory for weeks. Whoever comes back hasn't stayed away, and may have travelled.
 * Returns what ends it.
 */
export function planOnReturn(start: HomeStart): () => void {
  const { store } = start
  const zoneOf = (time: number) => new Date(time).getTimezoneOffset()
  let last = Date.now()
  let zone = zoneOf(last)
  async function plan() {
    const now = Date.now()
    const [hasTravelled, isLater] = [zoneOf(now) !== zone, Math.abs(now - last) > HOUR]
    zone = zoneOf(now)
    if (isLater) last = now
    if (hasTravelled) await planClocks(start)
    if (!isLater) return
    await planSponsorReminders(start)
    await new NotificationService(store).scheduleNotifications('ticker')
  }
  return onComeToFront(() => void plan().catch((error) => store.logger.logWarning(error)))
}

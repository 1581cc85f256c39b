import { NotificationService } from '#/notifications/NotificationService'
import { PushInviteService } from '#/notifications/PushInviteService'
import { ReminderService } from '#/notifications/ReminderService'
import { onComeToFront } from '#/platform/device'
import { hasPermission } from '#/platform/notifications'
import { languageChanges } from '#/texts/texts'
import { planSponsorReminders } from './checkSponsor'
import type { HomeStart } from './useHomeStart'

const HOUR = 3_600_000
const DAY = 24 * HOUR

/**
 * Makes the script engine notice a new time zone. On phones, it keeps the zone in which the app was started, and asks the
 * system again only for a date that it doesn't remember. It remembers fewer than these.
 */
function noticeZone(now: number) {
  for (let past = 0; past < 64; past++) new Date(now - past * 100 * DAY).getTimezoneOffset()
}

/** Plans the notifications that come at a time of day. */
async function planTimedNotifications({ store }: HomeStart) {
  const [id, reminders] = [store.user.getId(), new ReminderService()]
  if (await reminders.weekdayRemindersExist(id)) await reminders.loadAndSetReminders(id, store.logger)
  const invitations = new PushInviteService()
  if (await invitations.weekdayPushInvitesExist(id)) await invitations.loadAndSetPushInvites(store.user, store.logger)
}

/** Plans the notifications that reach only absent users. */
async function planAbsenceNotifications(start: HomeStart) {
  await planSponsorReminders(start)
  await new NotificationService(start.store).scheduleNotifications('ticker')
}

/** Plans notifications again, since systems forget them, for example after an update. */
export async function planReminders(start: HomeStart): Promise<void> {
  await planTimedNotifications(start)
  void new NotificationService(start.store).scheduleNotifications('ticker')
}

/**
 * Plans notifications again on return to the foreground, maybe after weeks: the user isn't absent, may have travelled,
 * or has allowed notifications in the system's settings. Also after a change of language. Returns the unsubscribe
 * function.
 */
export function planAnew(start: HomeStart): () => void {
  const log = (error: unknown) => start.store.logger.logWarning(error)
  const zoneOf = (time: number) => new Date(time).getTimezoneOffset()
  let last = Date.now()
  let zone = zoneOf(last)
  let wasAllowed = hasPermission().catch(log)

  async function planOnReturn() {
    const now = Date.now()
    noticeZone(now)
    const [hasTravelled, isLater] = [zoneOf(now) !== zone, Math.abs(now - last) > HOUR]
    zone = zoneOf(now)
    if (isLater) last = now
    const before = wasAllowed
    wasAllowed = hasPermission().catch(log)
    const isNowAllowed = !(await before) && !!(await wasAllowed)
    if (hasTravelled || isNowAllowed) await planTimedNotifications(start)
    if (isLater || isNowAllowed) await planAbsenceNotifications(start)
  }
  const planInNewLanguage = () => planTimedNotifications(start).then(() => planAbsenceNotifications(start))

  const ends = [
    onComeToFront(() => void planOnReturn().catch(log)),
    languageChanges.subscribe(() => void planInNewLanguage().catch(log)),
  ]
  return () => {
    for (const end of ends) end()
  }
}

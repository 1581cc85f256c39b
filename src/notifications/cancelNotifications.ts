import type { ApplicationStore } from '#/core/ApplicationStore'
import { NotificationService } from './NotificationService'
import { PushInviteService } from './PushInviteService'
import { ReminderService } from './ReminderService'

/** For a user who signs out. Sponsor reminders stay planned. */
export async function cancelNotifications(store: ApplicationStore, userId: number): Promise<void> {
  await new ReminderService().clearReminders()
  await new PushInviteService().clearPushInvite(userId)
  await new NotificationService(store).cancelAll()
}

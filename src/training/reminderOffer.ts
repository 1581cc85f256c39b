import type { ApplicationStore } from '#/core/ApplicationStore'
import type { Navigation } from '#/core/navigationRef'
import { leadToSettings } from '#/notifications/askForNotifications'
import { DEFAULT_WEEKDAYS, defaultReminderTime, ReminderService } from '#/notifications/ReminderService'
import { requestPermission } from '#/platform/notifications'

/** How often a place may offer reminders to one user. */
export const MOST_OFFERS = 3

const save = ({ user, logger }: ApplicationStore, time: Date) =>
  new ReminderService().saveAndSetReminders(user.getId(), time, DEFAULT_WEEKDAYS, logger)

/**
 * Reminds every day at the time at which the learner has come. Asks the system first; after a refusal a popup leads to its
 * settings. `goOn` follows once the reminder is saved.
 */
export async function activateReminder(
  store: ApplicationStore,
  navigation: Navigation,
  goOn = () => {},
): Promise<void> {
  // Now: after the system's question, the app counts as opened anew.
  const time = defaultReminderTime()
  try {
    if (await requestPermission()) {
      await save(store, time)
      return goOn()
    }
  } catch (error) {
    store.logger.logWarning(error)
  }
  leadToSettings(store, navigation, () => save(store, time), goOn)
}

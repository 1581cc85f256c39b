import type { ApplicationStore } from '#/core/ApplicationStore'
import type { Navigation } from '#/core/navigationRef'
import { leadToSettings } from '#/notifications/askForNotifications'
import { DEFAULT_WEEKDAYS, defaultReminderTime, ReminderService } from '#/notifications/ReminderService'
import { requestPermission } from '#/platform/notifications'

/** How often a place may offer reminders to one user. */
export const MOST_OFFERS = 3

/** A reminder every day at the time at which the learner has come. */
const save = ({ user, logger }: ApplicationStore) =>
  new ReminderService().saveAndSetReminders(user.getId(), defaultReminderTime(), DEFAULT_WEEKDAYS, logger)

/**
 * Asks the system first; after a refusal a popup leads to its settings. `goOn` follows once
 * the reminder is saved.
 */
export async function activateReminder(
  store: ApplicationStore,
  navigation: Navigation,
  goOn = () => {},
): Promise<void> {
  try {
    if (await requestPermission()) {
      await save(store)
      return goOn()
    }
  } catch (error) {
    store.logger.logWarning(error)
  }
  leadToSettings(store, navigation, () => save(store), goOn)
}

import type { ApplicationStore } from '#/core/ApplicationStore'
import type { Navigation } from '#/core/navigationRef'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { leadToSettings } from '#/notifications/askForNotifications'
import { DEFAULT_WEEKDAYS, defaultReminderTime, ReminderService } from '#/notifications/ReminderService'
import { requestPermission } from '#/platform/notifications'

/** How often a place may offer reminders to one user. */
export const MOST_OFFERS = 3

/** A reminder every day at the time at which the app was started. */
async function save({ user, logger }: ApplicationStore, course: UserLanguageModel) {
  await new ReminderService().saveAndSetReminders(
    user.getId(),
    defaultReminderTime(),
    DEFAULT_WEEKDAYS,
    logger,
    course.getLanguage() === 'English',
  )
}

/**
 * For whoever trains this course. Asks the system first; after a refusal a popup leads to its settings. `goOn` follows once
 * the reminder is saved.
 */
export async function activateReminder(
  store: ApplicationStore,
  navigation: Navigation,
  course: UserLanguageModel,
  goOn = () => {},
): Promise<void> {
  try {
    if (await requestPermission()) {
      await save(store, course)
      return goOn()
    }
  } catch (error) {
    store.logger.logWarning(error)
  }
  leadToSettings(store, navigation, () => save(store, course), goOn)
}

import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import type { Navigation } from '#/core/navigationRef'
import { openSettings } from '#/platform/links'
import { requestPermission } from '#/platform/notifications'
import { DEFAULT_WEEKDAYS, REMINDER_TIME, ReminderService } from '#/profile/notifications/ReminderService'
import { t } from '#/texts/texts'
import { ScreenMetrics } from '#/ui/ScreenMetrics'

/** How often a place may offer reminders to one user. */
export const MOST_OFFERS = 3

const BEFORE_POPUP_MS = 500

/** A reminder every day at the time at which the app was started. */
async function save({ user, logger, stateContainer }: ApplicationStore) {
  const language = stateContainer.getState().userCourses.activeUserCourse?.userLanguage.getLanguage()
  await new ReminderService().saveAndSetReminders(
    user.getId(),
    REMINDER_TIME,
    DEFAULT_WEEKDAYS,
    logger,
    language === 'English',
  )
}

/** Asks the system first. After a refusal a popup leads to its settings. `goOn` follows once the reminder is saved. */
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
  const saveInSettings = async () => {
    await save(store).catch((error) => store.logger.logWarning(error))
    await openSettings().catch((error) => store.logger.logWarning(error))
    goOn()
  }
  setTimeout(() => {
    navigation.navigate('NavigateablePopupBottom', {
      colorPrimary: store.colorPrimary,
      cancelable: false,
      header: t('ALERT_MATCHCENTER__PUSH_NOTES_DENIED_TITLE'),
      picturePath: AppConfig.MASCOT_MAP.unfriend,
      pictureSize: Math.round(ScreenMetrics.AllArea.vh * 100) <= 600 ? 'small' : 'large',
      infoText: t('ALERT_SETTINGS__PUSH_NOTES_DENIED_DESC'),
      primaryButtonText: t('BUTTON_SETTINGS__GO_TO_SETTINGS'),
      primaryButtonAfterClose: () => void saveInSettings(),
      secondaryButtonText: t('GLOBAL__CANCEL'),
      secondaryButtonStyle: 'flat',
    })
  }, BEFORE_POPUP_MS)
}

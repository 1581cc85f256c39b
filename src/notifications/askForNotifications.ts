import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import type { Navigation } from '#/core/navigationRef'
import { canOpenSettings, openSettings } from '#/platform/links'
import { hasPermission, requestPermission } from '#/platform/notifications'
import { t } from '#/texts/texts'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { ReplaceTextHelper } from '#/ui/texts/ReplaceTextHelper'

/** So that the popup before it has left. */
const BEFORE_POPUP_MS = 500

const pictureSize = () => (Math.round(ScreenMetrics.AllArea.vh * 100) <= 600 ? 'small' : 'large')

/**
 * After a refusal of notifications, offers the system's settings. Going there saves the choice, too, and calls `goOn`.
 */
export function leadToSettings(
  { logger }: ApplicationStore,
  navigation: Navigation,
  save: () => Promise<void>,
  goOn = () => {},
): void {
  async function saveAndOpenSettings() {
    // The settings open also where the choice can't be saved: it waits on the screen then.
    for (const step of canOpenSettings ? [save, openSettings] : [save]) {
      try {
        await step()
      } catch (error) {
        logger.logWarning(error)
      }
    }
    goOn()
  }
  const showPopup = () =>
    navigation.navigate('NavigateablePopupBottom', {
      cancelable: false,
      header: t('ALERT_MATCHCENTER__PUSH_NOTES_DENIED_TITLE'),
      picturePath: AppConfig.MASCOT_MAP.unfriend,
      pictureSize: pictureSize(),
      infoText: t('ALERT_SETTINGS__PUSH_NOTES_DENIED_DESC'),
      primaryButtonText: t(canOpenSettings ? 'BUTTON_SETTINGS__GO_TO_SETTINGS' : 'GLOBAL__OK'),
      primaryButtonAfterClose: () => void saveAndOpenSettings(),
      secondaryButtonText: t('GLOBAL__CANCEL'),
      secondaryButtonStyle: 'flat',
    })
  setTimeout(showPopup, BEFORE_POPUP_MS)
}

/**
 * Saves what needs notifications, after asking for the permission. A refusal leads to `leadToSettings`, which saves the
 * choice, too.
 */
export async function saveWithPermission(
  store: ApplicationStore,
  navigation: Navigation,
  save: () => Promise<void>,
  onAnswer?: (isAllowed: boolean) => void,
): Promise<void> {
  if (await hasPermission()) return save()
  async function ask() {
    try {
      if (await requestPermission()) {
        await save()
        return onAnswer?.(true)
      }
    } catch (error) {
      store.logger.logWarning(error)
    }
    onAnswer?.(false)
    leadToSettings(store, navigation, save)
  }

  const buttonName = t('BUTTON_SETTINGS__ENABLE_NOTIFICATIONS')
  navigation.navigate('NavigateablePopupBottom', {
    cancelable: false,
    pictureSize: pictureSize(),
    resize: 'contain',
    header: buttonName,
    picturePath: AppConfig.MASCOT_MAP.notificationBell,
    infoTextComponent: ReplaceTextHelper.breakLinesAndSetBoldPart(
      t('DESCRIPTION_SETTINGS__ACTIVATE_PUSH_DESC_NEW', { buttonName }),
    ),
    primaryButtonText: buttonName,
    primaryButtonAfterClose: () => void ask(),
  })
}

import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import type { Navigation } from '#/core/navigationRef'
import { openSettings } from '#/platform/links'
import { hasPermission, requestPermission } from '#/platform/notifications'
import { t } from '#/texts/texts'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { ReplaceTextHelper } from '#/ui/texts/ReplaceTextHelper'

/** So that the first popup has left. */
const BEFORE_POPUP_MS = 500

/**
 * Saves what needs notifications, after the system has been asked to allow them. Whoever refuses is led to the system's
 * settings, with the choice saved.
 */
export async function saveWithPermission(
  { colorPrimary, logger }: ApplicationStore,
  navigation: Navigation,
  save: () => Promise<void>,
  onAnswer?: (isAllowed: boolean) => void,
): Promise<void> {
  if (await hasPermission()) return save()
  const pictureSize = Math.round(ScreenMetrics.AllArea.vh * 100) <= 600 ? 'small' : 'large'
  const common = { colorPrimary, cancelable: false, pictureSize }

  async function saveAndOpenSettings() {
    // A system may refuse to plan anything without permission. Then the choice waits on the screen.
    for (const step of [save, openSettings]) {
      try {
        await step()
      } catch (error) {
        logger.logWarning(error)
      }
    }
  }
  const showRefused = () =>
    navigation.navigate('NavigateablePopupBottom', {
      ...common,
      header: t('ALERT_MATCHCENTER__PUSH_NOTES_DENIED_TITLE'),
      picturePath: AppConfig.MASCOT_MAP.unfriend,
      infoText: t('ALERT_SETTINGS__PUSH_NOTES_DENIED_DESC'),
      primaryButtonText: t('BUTTON_SETTINGS__GO_TO_SETTINGS'),
      primaryButtonAfterClose: () => void saveAndOpenSettings(),
      secondaryButtonText: t('GLOBAL__CANCEL'),
      secondaryButtonStyle: 'flat',
    })
  async function ask() {
    try {
      if (await requestPermission()) {
        await save()
        return onAnswer?.(true)
      }
    } catch (error) {
      logger.logWarning(error)
    }
    onAnswer?.(false)
    setTimeout(showRefused, BEFORE_POPUP_MS)
  }

  const buttonName = t('BUTTON_SETTINGS__ENABLE_NOTIFICATIONS')
  navigation.navigate('NavigateablePopupBottom', {
    ...common,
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

import { alert } from '#/platform/alerts'
import { isLayoutRightToLeft, restartApp, setLayoutRightToLeft } from '#/platform/device'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { isRightToLeft, type TextKey, t } from '#/texts/texts'

/** Gives the next start the reading direction of a language. Only a restart turns the layout round, so it is offered. */
export function turnLayout(code: string, message: TextKey = 'ALERT_RTL_CHANGED_TEXT_RESTART_NEEDED'): void {
  const turns = isRightToLeft(code) !== isLayoutRightToLeft()
  setLayoutRightToLeft(isRightToLeft(code))
  if (!turns) return
  alert(t('ALERT_RTL_CHANGE_TITLE_RESTART_NEEDED'), t(message), [
    { text: t('ALERT_RTL_CHANGE_BTN_2_RESTART_LATER') },
    {
      text: t('ALERT_RTL_CHANGE_BTN_1_RESTART_NOW'),
      onPress: async () => {
        await new AsyncStorageService().saveLangKeyForRestart(code)
        restartApp()
      },
    },
  ])
}

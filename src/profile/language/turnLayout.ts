import { alert } from '#/platform/alerts'
import { isLayoutRightToLeft, restartApp, setLayoutRightToLeft } from '#/platform/device'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { isRightToLeft, t } from '#/texts/texts'

/** Gives the next start the reading direction of a language. Only a restart turns the layout round, so it is offered. */
export function turnLayout(code: string): void {
  const turns = isRightToLeft(code) !== isLayoutRightToLeft()
  setLayoutRightToLeft(isRightToLeft(code))
  if (!turns) return
  alert(t('ALERT_RTL_CHANGE_TITLE_RESTART_NEEDED'), t('ALERT_RTL_CHANGE_TEXT_RESTART_NEEDED'), [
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

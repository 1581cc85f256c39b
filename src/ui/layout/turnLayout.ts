import { alert } from '#/platform/alerts'
import { getLocaleTag, isLayoutRightToLeft, restartApp, setLayoutRightToLeft } from '#/platform/device'
import { keepLink } from '#/platform/links'
import { isRightToLeft, type TextKey, t } from '#/texts/texts'

interface Options {
  message?: TextKey
  /** Stores what the next start has to know of this one. */
  keep?: () => Promise<void>
}

/** Takes the reading direction of the device's language, for a start without a user. */
export const resetLayout = (): void => setLayoutRightToLeft(isRightToLeft(getLocaleTag()))

/**
 * Sets the next start's reading direction by a language. Only a restart turns the layout round, so it is offered;
 * resolves when the app goes on as it is.
 */
export function turnLayout(
  code: string,
  { message = 'ALERT_RTL_CHANGED_TEXT_RESTART_NEEDED', keep }: Options = {},
): Promise<void> {
  const turns = isRightToLeft(code) !== isLayoutRightToLeft()
  setLayoutRightToLeft(isRightToLeft(code))
  if (!turns) return Promise.resolve()
  const restart = async () => {
    await Promise.allSettled([keep?.(), keepLink()])
    restartApp()
  }
  return new Promise((goOn) =>
    alert(t('ALERT_RTL_CHANGE_TITLE_RESTART_NEEDED'), t(message), [
      { text: t('ALERT_RTL_CHANGE_BTN_2_RESTART_LATER'), onPress: goOn },
      { text: t('ALERT_RTL_CHANGE_BTN_1_RESTART_NOW'), onPress: () => void restart() },
    ]),
  )
}

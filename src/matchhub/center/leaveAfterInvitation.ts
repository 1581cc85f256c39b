import type { ApplicationStore } from '#/core/ApplicationStore'
import { alert } from '#/platform/alerts'
import { canOpenSettings, openSettings } from '#/platform/links'
import { hasPermission, requestPermission } from '#/platform/notifications'
import { t } from '#/texts/texts'

interface Ways {
  back: () => void
  /** Shows that the invitation is on its way, and then goes back. */
  celebrate: () => void
}

/** Leaves the match centre. First asks users without notifications to allow them, as the answer comes by one. */
export async function leaveAfterInvitation({ logger }: ApplicationStore, { back, celebrate }: Ways): Promise<void> {
  if ((await hasPermission().catch(() => undefined)) !== false) return celebrate()
  const later = { text: t('GLOBAL__LATER'), onPress: celebrate }
  const openOptions = () =>
    openSettings()
      .catch((error) => logger.logWarning(error))
      .then(back)
  async function activate() {
    if (await requestPermission().catch(() => false)) return back()
    const options = {
      text: t('ALERT_MATCHCENTER__ACTIVATE_OPTIONS'),
      onPress: () => void openOptions(),
      isPreferred: true,
    }
    alert(
      t('ALERT_MATCHCENTER__PUSH_NOTES_DENIED_TITLE'),
      t('ALERT_MATCHCENTER__PUSH_NOTES_DENIED_DESC'),
      canOpenSettings ? [options, later] : [later],
    )
  }
  alert(t('ALERT_MATCHCENTER__YOU_NEED_PUSH_NOTES_TITLE'), t('ALERT_MATCHCENTER__YOU_NEED_PUSH_NOTES_DESC'), [
    { text: t('ALERT_MATCHCENTER__ACTIVATE_NOW'), onPress: () => void activate(), isPreferred: true },
    later,
  ])
}

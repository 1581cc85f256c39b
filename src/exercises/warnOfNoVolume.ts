import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import type { ScreenProps } from '#/core/routes'
import { getVolume } from '#/platform/device'
import { t } from '#/texts/texts'

/** Tells learners who want to hear something that the device is turned down. `whenConfirmed`: they have said OK. */
export async function warnOfNoVolume(
  navigation: ScreenProps['navigation'],
  store: Pick<ApplicationStore, 'silentMode'>,
  whenConfirmed?: () => void,
): Promise<void> {
  if (store.silentMode || (await getVolume()) > 0 || !navigation.isFocused()) return
  navigation.navigate('NavigateablePopupCenter', {
    header: t('ALERT_TRAINING_MATCH__ERROR_NO_VOLUME_TITLE'),
    infoText: t('ALERT_TRAINING_MATCH__ERROR_NO_VOLUME_MESSAGE', { forkName: AppConfig.FORK_NAME }),
    primaryButtonText: t('GLOBAL__OK'),
    primaryButtonAfterClose: whenConfirmed,
    primaryColoredButton: 1,
    cancelable: true,
  })
}

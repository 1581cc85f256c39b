import type { ApplicationStore } from '#/core/ApplicationStore'
import { ERROR_IDS } from '#/core/errorIds'
import { loadUserSettings } from '#/core/state/actions'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'

/** The switches by their stored names. */
export type SettingKey =
  'Vibration' | 'BlankMode' | 'SilentMode' | 'AutoPlayAudio' | 'BackgroundAudio' | 'ReportContent'

/** Stores a switch on the device, then tells everybody who reads it, then the cloud. */
export async function changeSetting(store: ApplicationStore, key: SettingKey, value: boolean): Promise<void> {
  const { user, logger, stateContainer } = store
  if (key === 'BlankMode') logger.setUserProperties({ changed_no_writing_exercises_setting: value })
  try {
    await new LocalDatabaseService(logger).setSetting(user.getId(), key, value)
  } catch (error) {
    logger.logWarning(error, ERROR_IDS.SETTINGS_CHANGE_SETTING_03)
  }
  stateContainer.dispatch(loadUserSettings(user))
  void store.requestUpload(user)
}

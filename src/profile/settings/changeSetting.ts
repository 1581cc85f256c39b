import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { ERROR_IDS } from '#/core/errorIds'
import type { SettingsModel } from '#/core/records/SettingsModel'
import { loadUserSettings } from '#/core/state/actions'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'

/** The switches by their stored names. */
const setters = {
  Vibration: (settings: SettingsModel, value: boolean) => settings.setVibration(value),
  BlankMode: (settings: SettingsModel, value: boolean) => settings.setBlankMode(value),
  SilentMode: (settings: SettingsModel, value: boolean) => settings.setSilentMode(value),
  AutoPlayAudio: (settings: SettingsModel, value: boolean) => settings.setAutoPlayAudio(value),
  BackgroundAudio: (settings: SettingsModel, value: boolean) => settings.setBackgroundAudio(value),
  ReportContent: (settings: SettingsModel, value: boolean) => settings.setReportContent(value),
}
export type SettingKey = keyof typeof setters

/** Moves a switch at once, then stores it. What could be stored is what it shows in the end. */
export async function changeSetting(store: ApplicationStore, key: SettingKey, value: boolean): Promise<void> {
  const { user, logger, stateContainer } = store
  store.changeSettings((settings) => setters[key](settings, value))
  if (key === 'BlankMode') logger.setUserProperties({ changed_no_writing_exercises_setting: value })
  try {
    await new LocalDatabaseService(logger).setSetting(user.getId(), key, value)
  } catch (error) {
    logger.logWarning(error, ERROR_IDS.SETTINGS_CHANGE_SETTING_03)
  }
  stateContainer.dispatch(loadUserSettings(user))
  try {
    await new FirebaseDatabaseService(user, logger).saveSettings(user)
    logger.logInfo('Successfully saved settings', ERROR_IDS.SETTINGS_CHANGE_SETTING_01)
  } catch (error) {
    logger.logWarning(error, ERROR_IDS.SETTINGS_CHANGE_SETTING_02)
  }
}

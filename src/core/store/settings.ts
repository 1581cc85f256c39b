import type { ApplicationStore } from '../ApplicationStore'
import { ERROR_IDS } from '../errorIds'
import { SettingsModel } from '../records/SettingsModel'
import { loadUserSettings } from '../state/actions'

/** The switches by their stored names. */
export type SettingKey =
  'Vibration' | 'BlankMode' | 'SilentMode' | 'AutoPlayAudio' | 'BackgroundAudio' | 'ReportContent'

/** The user's switches. They stand in the state container, where the store's getters read them. */
export const settingsOperations = {
  /** Stores a switch on the device, then tells everybody who reads it, then the cloud. */
  async changeSetting(this: ApplicationStore, key: SettingKey, value: boolean): Promise<void> {
    const { user, logger, stateContainer } = this
    try {
      await this.services.createLocalDatabaseService(logger).setSetting(user.getId(), key, value)
    } catch (error) {
      logger.logWarning(error, ERROR_IDS.SETTINGS_CHANGE_SETTING_03)
    }
    stateContainer.dispatch(loadUserSettings(user))
    void this.requestUpload(user)
  },

  changeSettings(this: ApplicationStore, change: (settings: SettingsModel) => void): void {
    const { userSettings } = this.stateContainer.getState().user
    const changed = SettingsModel.createFromObject(SettingsModel.serialize(userSettings))
    change(changed)
    this.stateContainer.dispatch({ type: 'SET_USER_SETTINGS_ASYNC', userSettings: changed })
  },

  setVibration(this: ApplicationStore, value: boolean): void {
    this.changeSettings((settings) => settings.setVibration(value))
  },

  setReminder(this: ApplicationStore, value: boolean): void {
    this.changeSettings((settings) => settings.setReminder(value))
  },

  setAutoplayAudio(this: ApplicationStore, value: boolean): void {
    this.changeSettings((settings) => settings.setAutoPlayAudio(value))
  },

  setBackgroundAudio(this: ApplicationStore, value: boolean): void {
    this.changeSettings((settings) => settings.setBackgroundAudio(value))
  },

  setSilentMode(this: ApplicationStore, value: boolean): void {
    this.changeSettings((settings) => settings.setSilentMode(value))
  },

  setBlankMode(this: ApplicationStore, value: boolean): void {
    this.changeSettings((settings) => settings.setBlankMode(value))
  },

  setReportContent(this: ApplicationStore, value: boolean): void {
    this.changeSettings((settings) => settings.setReportContent(value))
  },
}

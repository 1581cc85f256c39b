import type { ApplicationStore } from '../ApplicationStore'
import { ERROR_IDS } from '../errorIds'
import { loadUserSettings } from '../state/actions'

/** The switches by their stored names. */
export type SettingKey =
  'Vibration' | 'Reminder' | 'BlankMode' | 'SilentMode' | 'AutoPlayAudio' | 'BackgroundAudio' | 'ReportContent'

/** The user's switches. They stand in the state container, where the store's getters read them. */
export const settingsOperations = {
  /** Stores a switch on the device, then updates the screens, then the cloud. */
  async changeSetting(this: ApplicationStore, key: SettingKey, value: boolean): Promise<void> {
    const { user, logger, stateContainer } = this
    try {
      await this.services.createLocalDatabaseService(logger).setSetting(user.getId(), key, value)
    } catch (error) {
      logger.logWarning(error, ERROR_IDS.SETTINGS_CHANGE_SETTING_03)
    }
    stateContainer.dispatch(loadUserSettings(user))
    void this.requestSync(user)
  },

  setVibration(this: ApplicationStore, value: boolean): Promise<void> {
    return this.changeSetting('Vibration', value)
  },

  setReminder(this: ApplicationStore, value: boolean): Promise<void> {
    return this.changeSetting('Reminder', value)
  },

  setAutoplayAudio(this: ApplicationStore, value: boolean): Promise<void> {
    return this.changeSetting('AutoPlayAudio', value)
  },

  setBackgroundAudio(this: ApplicationStore, value: boolean): Promise<void> {
    return this.changeSetting('BackgroundAudio', value)
  },

  setSilentMode(this: ApplicationStore, value: boolean): Promise<void> {
    return this.changeSetting('SilentMode', value)
  },

  setBlankMode(this: ApplicationStore, value: boolean): Promise<void> {
    return this.changeSetting('BlankMode', value)
  },

  setReportContent(this: ApplicationStore, value: boolean): Promise<void> {
    return this.changeSetting('ReportContent', value)
  },
}

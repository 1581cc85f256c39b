import type { ApplicationStore } from '../ApplicationStore'
import { SettingsModel } from '../records/SettingsModel'

/** The user's switches. They stand in the state container, where the store's getters read them. */
export const settingsOperations = {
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

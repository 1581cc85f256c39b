import { SettingsModel } from '../records/SettingsModel'

/** Tests change these. */
export const settings = SettingsModel.createDefaultSettings()
export const useUserSettings = () => settings
export const useAutoplay = () => settings.getAutoPlayAudio() && !settings.getSilentMode()

import { SettingsModel } from '#/core/records/SettingsModel'

/** Tests change these. */
export const settings = SettingsModel.createDefaultSettings()
export const useUserSettings = () => settings
export const useAutoplay = () => settings.getAutoPlayAudio() && !settings.getSilentMode()

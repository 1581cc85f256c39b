import { useSelector } from 'react-redux'
import type { SettingsModel } from '#/core/records/SettingsModel'
import type { AppState } from '#/core/state/stateContainer'

export const useUserSettings = (): SettingsModel => useSelector((state: AppState) => state.user.userSettings)

/** Whether a word's sound may start by itself. A touch on its button always plays it. */
export function useAutoplay(): boolean {
  const settings = useUserSettings()
  return settings.getAutoPlayAudio() && !settings.getSilentMode()
}

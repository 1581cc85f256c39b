import { useSelector } from 'react-redux'
import type { SettingsModel } from './records/SettingsModel'
import type { AppState } from './state/stateContainer'

/** The user's switches, for what a component draws. Elsewhere, ask the store: `store.silentMode`. */
export const useUserSettings = (): SettingsModel => useSelector((state: AppState) => state.user.userSettings)

/** Whether a word's sound may start by itself. A touch on its button always plays it. */
export function useAutoplay(): boolean {
  const settings = useUserSettings()
  return settings.getAutoPlayAudio() && !settings.getSilentMode()
}

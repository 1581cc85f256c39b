import { useState } from 'react'
import { useSelector } from 'react-redux'
import type { AppState } from '#/core/state/stateContainer'
import type { SettingKey } from '#/core/store/settings'
import { useStore } from '#/core/useStore'

/**
 * The learner's switches. A knob moves with the tap; the switch counts as set once its value is on the device, and what
 * was stored in the end decides where the knob stays.
 */
export function useSwitches() {
  const store = useStore()
  const settings = useSelector((state: AppState) => state.user.userSettings)
  const [moved, setMoved] = useState<{ before: typeof settings; keys: { [Key in SettingKey]?: boolean } }>()
  const keys = moved?.before === settings ? moved.keys : {}
  return {
    settings,
    switchProps: (key: SettingKey) => ({
      testID: key,
      movedTo: keys[key],
      onChange(value: boolean) {
        setMoved({ before: settings, keys: { ...keys, [key]: value } })
        if (key === 'BlankMode') store.logger.setUserProperties({ changed_no_writing_exercises_setting: value })
        void store.changeSetting(key, value)
      },
    }),
  }
}

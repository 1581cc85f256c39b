import { useState } from 'react'
import type { SettingKey } from '#/core/store/settings'
import { useStore } from '#/core/useStore'
import { useUserSettings } from '#/core/useUserSettings'

/**
 * The learner's switches. A knob moves with the tap; the switch counts as set once its value is on the device, and what
 * was stored in the end decides where the knob stays.
 */
export function useSwitches() {
  const store = useStore()
  const settings = useUserSettings()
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

import { useSyncExternalStore } from 'react'
import { AccessibilityInfo } from 'react-native'

let isReduced = false
const listeners = new Set<() => void>()

function change(next: boolean) {
  isReduced = next
  for (const listener of listeners) listener()
}
AccessibilityInfo.isReduceMotionEnabled().then(change, () => {})
AccessibilityInfo.addEventListener('reduceMotionChanged', change)

const subscribe = (listener: () => void) => {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** Whether the device is set to reduce motion: then no animation repeats, no answer shakes and no score jumps. */
export const useReducedMotion = () => useSyncExternalStore(subscribe, () => isReduced)

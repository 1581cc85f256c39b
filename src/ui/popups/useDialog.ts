import { useRef } from 'react'
import type { View } from 'react-native'
import { useBackKey } from '../useBackKey'
import { useNoSwipe } from '../useNoSwipe'

/**
 * Lets the back key leave the popup where a tap could. Phones keep what lies beneath a dialog from screen readers by
 * themselves, and have no Tab key.
 */
export function useDialog(leave?: () => void, isOpen = true) {
  useBackKey(isOpen ? leave : undefined)
  useNoSwipe(isOpen)
  return useRef<View>(null)
}

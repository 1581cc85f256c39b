import { useRef } from 'react'
import type { View } from 'react-native'

/** Phones keep what lies beneath a dialog from screen readers by themselves, and have no Tab key. */
export const useDialogKeys = (_leave?: () => void, _isOpen?: boolean) => useRef<View>(null)

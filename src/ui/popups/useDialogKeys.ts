import { useRef } from 'react'
import type { View } from 'react-native'

/** Phones have no Tab key. */
export const useDialogKeys = (_leave?: () => void, _isOpen?: boolean) => useRef<View>(null)

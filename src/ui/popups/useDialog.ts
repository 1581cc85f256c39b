import { useBackKey } from '../useBackKey'
import { useNoSwipe } from '../useNoSwipe'
import { useDialogKeys } from './useDialogKeys'

/** For a popup on a screen: lets the back key and Escape leave it where a tap could. */
export function useDialog(leave?: () => void, isOpen = true) {
  useBackKey(isOpen ? leave : undefined)
  useNoSwipe(isOpen)
  return useDialogKeys(leave, isOpen)
}

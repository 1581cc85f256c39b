import { useEffect, useRef } from 'react'
import type { View } from 'react-native'

const focusable = 'button, [role=button], [role=link], a[href], input, textarea, [tabindex="0"]'

/** Another screen may lie over it. */
function isInFront(card: HTMLElement) {
  const { left, top, width, height } = card.getBoundingClientRect()
  return card.contains(document.elementFromPoint(left + width / 2, top + height / 2))
}

/** Keeps the keyboard within the popup while it is open, and lets Escape leave it where a tap could. */
export function useDialogKeys(leave?: () => void, isOpen = true) {
  const dialog = useRef<View>(null)
  const latest = useRef(leave)
  latest.current = leave

  useEffect(() => {
    if (!isOpen) return
    const card = dialog.current as unknown as HTMLElement
    const before = document.activeElement as HTMLElement | null
    card.tabIndex = -1
    card.style.outline = 'none'
    card.focus({ preventScroll: true })

    function keyDown(event: KeyboardEvent) {
      // Of two popups, the upper one has the focus.
      const isFree = document.activeElement === document.body && isInFront(card)
      if (event.isComposing || (!isFree && !card.contains(document.activeElement))) return
      if (event.key === 'Escape' && latest.current) {
        event.preventDefault()
        latest.current()
      }
      if (event.key !== 'Tab') return
      const stops = [...card.querySelectorAll<HTMLElement>(focusable)].filter((element) => element.tabIndex >= 0)
      const [first, last] = [stops[0], stops.at(-1)]
      const isAtEnd = document.activeElement === (event.shiftKey ? first : last)
      if (!first || !last) event.preventDefault()
      else if (isAtEnd || document.activeElement === card || document.activeElement === document.body) {
        event.preventDefault()
        ;(event.shiftKey ? last : first).focus()
      }
    }
    // Text fields keep their keys to themselves.
    document.addEventListener('keydown', keyDown, true)
    return () => {
      document.removeEventListener('keydown', keyDown, true)
      if (before?.isConnected) before.focus({ preventScroll: true })
    }
  }, [isOpen])
  return dialog
}

import { NavigationContext } from '@react-navigation/native'
import { useContext, useEffect, useRef } from 'react'

/** A popup of the card's own screen, or an alert. */
const isPopupOpen = () =>
  !!document.elementFromPoint(innerWidth / 2, innerHeight / 2)?.closest('dialog, [aria-modal=true]')

/**
 * Hands the keys of a computer on: characters as they are, and "Backspace" and "Enter". `press` says whether it could
 * use the key.
 */
export function useComputerKeys(isUp: boolean, press: (key: string) => boolean, release: () => void) {
  const latest = useRef({ press, release })
  latest.current = { press, release }
  const screen = useContext(NavigationContext)

  useEffect(() => {
    if (!isUp) return
    let isTabbing = false
    function keyDown(event: KeyboardEvent) {
      const { key } = event
      const focused = document.activeElement as HTMLElement | null
      if (key === 'Tab') isTabbing = true
      const isShortcut = (event.ctrlKey || event.metaKey) && !event.getModifierState('AltGraph')
      if (isShortcut || focused?.matches('input, textarea')) return
      // Who came to a button with the Tab key presses it with these.
      if (isTabbing && focused !== document.body && (key === 'Enter' || key === ' ')) return
      if (screen?.isFocused() === false || isPopupOpen()) return
      if (!latest.current.press(key)) return
      // Else the button that was clicked last would light up as if the key were meant for it.
      focused?.blur()
      event.preventDefault()
      event.stopPropagation()
    }
    const keyUp = () => latest.current.release()
    const pointerDown = () => {
      isTabbing = false
    }
    window.addEventListener('keydown', keyDown, true)
    window.addEventListener('keyup', keyUp, true)
    window.addEventListener('pointerdown', pointerDown, true)
    return () => {
      window.removeEventListener('keydown', keyDown, true)
      window.removeEventListener('keyup', keyUp, true)
      window.removeEventListener('pointerdown', pointerDown, true)
    }
  }, [isUp, screen])
}

import { NavigationContext } from '@react-navigation/native'
import { useContext, useEffect, useRef } from 'react'

/** A popup of the card's own screen, or an alert. */
const isPopupOpen = () =>
  !!document.elementFromPoint(innerWidth / 2, innerHeight / 2)?.closest('dialog, [aria-modal=true]')

/** Keys that may come between an accent and its letter. */
const MODIFIERS = ['Shift', 'AltGraph', 'CapsLock']

/**
 * Passes a computer's keys to `press`: characters as they are, and "Backspace" and "Enter". `press` returns whether it could
 * use the key, and gets whether an accent was typed before it: Firefox then tells the letter without the accent.
 */
export function useComputerKeys(
  isUp: boolean,
  press: (key: string, followsAccent: boolean) => boolean,
  release: () => void,
) {
  const latest = useRef({ press, release })
  latest.current = { press, release }
  const screen = useContext(NavigationContext)

  useEffect(() => {
    if (!isUp) return
    let isTabbing = false
    let hasAccent = false
    let isJoined = false
    function take(event: KeyboardEvent) {
      const focused = document.activeElement as HTMLElement | null
      if (!latest.current.press(event.key, isJoined)) return
      // Else the button that was clicked last would light up as if the key were meant for it.
      focused?.blur()
      event.preventDefault()
      event.stopPropagation()
    }
    function keyDown(event: KeyboardEvent) {
      const { key } = event
      const focused = document.activeElement as HTMLElement | null
      isJoined = false
      if (key === 'Tab') isTabbing = true
      const isShortcut = (event.ctrlKey || event.metaKey) && !event.getModifierState('AltGraph')
      if (isShortcut || focused?.matches('input, textarea')) return
      // After Tab, these keys press the focused button.
      if (isTabbing && focused !== document.body && (key === 'Enter' || key === ' ')) return
      if (screen?.isFocused() === false || isPopupOpen() || MODIFIERS.includes(key)) return
      // The letter that an accent makes with this key comes with `keypress`, if it isn't here yet.
      isJoined = hasAccent && key.length === 1 && key.normalize('NFD') === key
      hasAccent = key === 'Dead'
      if (!isJoined) take(event)
    }
    const keyPress = (event: KeyboardEvent) => isJoined && take(event)
    const keyUp = () => latest.current.release()
    const pointerDown = () => {
      isTabbing = false
    }
    window.addEventListener('keydown', keyDown, true)
    window.addEventListener('keypress', keyPress, true)
    window.addEventListener('keyup', keyUp, true)
    window.addEventListener('pointerdown', pointerDown, true)
    return () => {
      window.removeEventListener('keydown', keyDown, true)
      window.removeEventListener('keypress', keyPress, true)
      window.removeEventListener('keyup', keyUp, true)
      window.removeEventListener('pointerdown', pointerDown, true)
    }
  }, [isUp, screen])
}

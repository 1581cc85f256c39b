import { flushSync } from 'react-dom'

/**
 * Replaces a view by one with the same buttons. Waits while a button is held down, as it would lose its click, and then
 * replaces the view in the same step, before another button can be pressed. `restoreFocus` focuses the new button with the
 * text of the one that had the focus.
 */
export async function replaceView(replace: (restoreFocus: () => void) => void): Promise<void> {
  while (document.querySelector('button:active')) await new Promise(requestAnimationFrame)
  const left = document.activeElement
  flushSync(() =>
    replace(() => {
      if (!(left instanceof HTMLButtonElement)) return
      const buttons = [...document.querySelectorAll('button')]
      buttons.find((button) => button.textContent === left.textContent)?.focus()
    }),
  )
}

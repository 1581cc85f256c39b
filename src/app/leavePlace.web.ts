import { flushSync } from 'react-dom'

/**
 * For a view that gives way to one with the same buttons: a button that goes while it is held down would never hear of the
 * click. So `leave` has it go in the same step that finds none held. `findPlace` focuses the new button with the same
 * text.
 */
export async function leavePlace(leave: (findPlace: () => void) => void): Promise<void> {
  while (document.querySelector('button:active')) await new Promise(requestAnimationFrame)
  const left = document.activeElement
  flushSync(() =>
    leave(() => {
      if (!(left instanceof HTMLButtonElement)) return
      const buttons = [...document.querySelectorAll('button')]
      buttons.find((button) => button.textContent === left.textContent)?.focus()
    }),
  )
}

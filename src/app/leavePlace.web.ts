/** Before a view gives way to one with the same buttons. What this returns takes the keyboard to the one it was at. */
export function leavePlace(): () => void {
  const left = document.activeElement
  return () => {
    if (!(left instanceof HTMLButtonElement)) return
    const buttons = [...document.querySelectorAll('button')]
    buttons.find((button) => button.textContent === left.textContent)?.focus()
  }
}

/** A button that gives way while it is held down would never hear of the click. */
export async function released(): Promise<void> {
  while (document.querySelector('button:active')) await new Promise(requestAnimationFrame)
}

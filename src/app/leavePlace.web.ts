/**
 * Before a view gives way to one with the same buttons: a button that goes while it is held down would never hear of the
 * click. What this gives takes the keyboard to the button that it was at.
 */
export async function leavePlace(): Promise<() => void> {
  while (document.querySelector('button:active')) await new Promise(requestAnimationFrame)
  const left = document.activeElement
  return () => {
    if (!(left instanceof HTMLButtonElement)) return
    const buttons = [...document.querySelectorAll('button')]
    buttons.find((button) => button.textContent === left.textContent)?.focus()
  }
}

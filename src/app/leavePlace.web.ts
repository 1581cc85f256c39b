/** Before a view gives way to one with the same buttons. What this returns takes the keyboard to the one it was at. */
export function leavePlace(): () => void {
  const left = document.activeElement
  return () => {
    if (!(left instanceof HTMLButtonElement)) return
    const buttons = [...document.querySelectorAll('button')]
    buttons.find((button) => button.textContent === left.textContent)?.focus()
  }
}

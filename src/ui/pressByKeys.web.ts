import { isLayoutRightToLeft } from '#/platform/device'

// Browsers let keys press real buttons and links, and `react-native-web` has Enter press what is made of other elements.
// This is the rest: the space bar presses what can be chosen, Enter follows links, and arrows choose within a group.
const KEYS: Record<string, string> = { switch: ' ', checkbox: ' ', radio: ' ', tab: ' ', option: ' ', link: 'Enter' }

/** The choice that an arrow leads to; none at either end. */
function findNext(group: Element, chosen: HTMLElement, key: string) {
  const forward = isLayoutRightToLeft() ? 'ArrowLeft' : 'ArrowRight'
  const choices = [...group.querySelectorAll<HTMLElement>('[role=radio]')]
  const place = choices.indexOf(chosen)
  return choices[key === forward || key === 'ArrowDown' ? place + 1 : place - 1]
}

function press(event: KeyboardEvent) {
  const { key, repeat } = event
  const focused = event.target as HTMLElement
  const role = focused.getAttribute('role') ?? ''
  const group = role === 'radio' && key.startsWith('Arrow') && focused.closest('[role=radiogroup]')
  const isShortcut = event.altKey || event.ctrlKey || event.metaKey
  if (isShortcut || focused.matches('a[href]') || !(group || key === KEYS[role])) return
  event.preventDefault()
  const pressed = group ? findNext(group, focused, key) : !repeat && focused
  if (!pressed) return
  pressed.focus()
  // After all listeners for the key itself, which want to know where it was pressed.
  setTimeout(() => pressed.click())
}

// React's listeners stop some keys: listen before them.
document.addEventListener('keydown', press, true)

import { navigationRef } from '#/core/navigationRef'

// A screen that closes takes the keyboard's place with it, and a browser would go on at the end of the page. So the next
// Tab leads to what was pressed last on the screen that is seen again.

/** What was pressed last, by route. */
const places = new Map<string | undefined, Element | null>()

const findRoute = () => (navigationRef.isReady() ? navigationRef.getCurrentRoute()?.key : undefined)

function note() {
  for (const [route, element] of places) if (!element?.isConnected) places.delete(route)
  places.set(findRoute(), document.activeElement)
}

function press(event: KeyboardEvent) {
  if (event.key === 'Enter' || event.key === ' ') note()
  const place = places.get(findRoute())
  if (event.key !== 'Tab' || document.activeElement !== document.body || !(place instanceof HTMLElement)) return
  place.focus()
  // A hidden element takes no focus; nor does the page itself, after a click beside everything.
  if (document.activeElement !== document.body) event.preventDefault()
}

// A key's own click comes when the next screen is there already.
document.addEventListener('click', ({ detail }) => detail > 0 && note(), true)
document.addEventListener('keydown', press, true)

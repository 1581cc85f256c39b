import { navigationRef } from '#/core/navigationRef'

// A screen that closes takes the keyboard's focus with it, and a browser would go on at the end of the page. So the next
// Tab focuses what was pressed last on the screen that is visible again.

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
  // A hidden element takes no focus; nor does the page itself, after a click on nothing.
  if (document.activeElement !== document.body) event.preventDefault()
}

// A click by a key comes when the next screen is there already: `press` has noted the element.
document.addEventListener('click', ({ detail }) => detail > 0 && note(), true)
document.addEventListener('keydown', press, true)

/** On a phone that lies on its side, the app has only the middle of the window. */
export const getAppPlace = () => ({ left: document.body.getBoundingClientRect().left, top: 0, scale: 1 })

/** At a desk, the app's frame then takes the whole window. On a phone, the page sees to it when a film turns it. */
export const fillWindow = (isWanted: boolean) => void window.frameElement?.classList.toggle('filling', isWanted)

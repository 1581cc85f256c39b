/** On a phone that lies on its side, the app has only the middle of the window. */
export const getAppPlace = () => ({ left: document.body.getBoundingClientRect().left, top: 0, scale: 1 })

/** On a computer, lets the app's frame fill the whole window. On a phone, the page itself does so when a film turns it. */
export const fillWindow = (isWanted: boolean) => void window.frameElement?.classList.toggle('filling', isWanted)

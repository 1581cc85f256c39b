/** On a phone that lies on its side, the app has only the middle of the window. */
export const getAppPlace = () => ({ left: document.body.getBoundingClientRect().left, top: 0, scale: 1 })

/** The page sees to it when a film turns it. */
export const fillWindow = (_isWanted: boolean) => {}

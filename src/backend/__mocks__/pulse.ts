/** In most tests the line is alive, and what never gets an answer would be watched after their end. */
export const watched = <Value>(work: Promise<Value>) => work
export const awaitAnswer = () => () => {}
export const noteSign = () => {}

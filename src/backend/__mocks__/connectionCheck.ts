/** In most tests the connection is alive, and work that never gets an answer would be checked after their end. */
export const withConnectionCheck = <Value>(work: Promise<Value>) => work
export const request = <Value>(send: (signal: AbortSignal) => Promise<Value>) => send(new AbortController().signal)
export const awaitAnswer = () => () => {}
export const LONGEST_DOWNLOAD = 0
export const noteReceiving = () => {}
export const noteSending = () => {}

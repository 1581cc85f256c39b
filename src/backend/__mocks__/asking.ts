import type { ask as original } from '../asking'

export const inTime = <Value>(work: Promise<Value>) => work

/** There is always a connection. */
export const ask: typeof original = (_user, _what, send) => send(() => {})

import type { ask as original } from '../asking'

/** There is always a connection. */
export const ask: typeof original = (_user, _what, send) => send(() => {})

import type { sendOnlineOnly as original } from '../sendOnlineOnly'

/** There is always a connection. */
export const ask: typeof original = (_user, _what, send) => send(() => {})

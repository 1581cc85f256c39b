import type { sendOnlineOnly as original } from '../sendOnlineOnly'

/** There is always a connection. */
export const sendOnlineOnly: typeof original = (_user, _what, send) => send(() => {})

/**
 * Counts the sign-outs of this run. Work that began before the last one belongs to somebody who has gone, and must
 * not sign that user in again for the whole app.
 */
export const signOuts = { count: 0 }

/**
 * Counts the sign-outs of this run. Work that began before the last one belongs to a former user, and must not sign
 * that user in again for the whole app.
 */
export const signOuts = { count: 0 }

/** Counts the sign-ins: a sign-out that has waited for something must not end a later one. */
export const signIns = { count: 0 }

/** The dictionary extension, a process of its own, borrows the app's stored session, and never changes it. */
export const session = { isBorrowed: false }

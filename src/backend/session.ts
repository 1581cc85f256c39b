/** Whose the stored session is. The dictionary extension, a process of its own, borrows that of the app. */
export const session = { isBorrowed: false }

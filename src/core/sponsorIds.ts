/** The sponsor for countries that no other one serves. */
export const FALLBACK_SPONSOR = 99_999

/** Companies have ids from here on, and their people use the professions edition. Other sponsors have smaller ones. */
export const FIRST_COMPANY = 100_000

/** The community for users whom no company has invited. */
export const OPEN_COMMUNITY = 100_005

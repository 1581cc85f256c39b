/** For countries that no sponsor serves. */
export const FALLBACK_SPONSOR = 99_999

/** Companies have ids from here on, and their people use the professions edition. Other sponsors have smaller ones. */
export const FIRST_COMPANY = 100_000

/** Whoever is not invited by a company may look around here. */
export const OPEN_COMMUNITY = 100_005

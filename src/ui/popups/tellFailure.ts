import { isOffline } from '#/core/ErrorModel'
import { tell } from '#/core/tell'
import type { TextKey } from '#/texts/texts'

/** A missing connection is the better reason. */
export const reasonOf = (error: unknown, otherwise: TextKey = 'ALERT__OTHER_ERROR_MESSAGE'): TextKey =>
  isOffline(error) ? 'ALERT__NO_CONNECTION_MESSAGE' : otherwise

/** Says that something could not be done, and why if that is known. */
export const tellFailure = (reason?: TextKey, error?: unknown): void =>
  tell('ALERT__ERROR_TITLE', reasonOf(error, reason))

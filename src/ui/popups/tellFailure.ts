import { ErrorConstants } from '#/core/ErrorConstants'
import { ErrorModel, isOffline } from '#/core/ErrorModel'
import { tell } from '#/core/tell'
import { isStorageFull } from '#/storage/isStorageFull'
import type { TextKey } from '#/texts/texts'

/** Another player has joined the match, or it is gone: trying again is no use. */
const isMatchOver = (error: unknown) =>
  error instanceof ErrorModel && error.getCode() === ErrorConstants.FIREBASE.GAME_LEFT.Code

/** What is known for certain is the better reason. */
export function reasonOf(error: unknown, otherwise: TextKey = 'ALERT__OTHER_ERROR_MESSAGE'): TextKey {
  if (isOffline(error)) return 'ALERT__NO_CONNECTION_MESSAGE'
  if (isStorageFull(error)) return 'ALERT_DEVICE_STORAGE_ALMOST_FULL_MESSAGE'
  return isMatchOver(error) ? 'ALERT_MATCH__CANNOT_BE_JOINED' : otherwise
}

/** Says that something could not be done, and why if that is known. */
export const tellFailure = (reason?: TextKey, error?: unknown): void =>
  tell('ALERT__ERROR_TITLE', reasonOf(error, reason))

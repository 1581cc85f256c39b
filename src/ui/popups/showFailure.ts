import { ErrorConstants } from '#/core/ErrorConstants'
import { ErrorModel, isOffline } from '#/core/ErrorModel'
import { showMessage } from '#/core/showMessage'
import { isStorageFull } from '#/storage/isStorageFull'
import type { TextKey } from '#/texts/texts'

/** Another player has joined the match, or it is gone: trying again is no use. */
const isMatchOver = (error: unknown) =>
  error instanceof ErrorModel && error.getCode() === ErrorConstants.FIREBASE.GAME_LEFT.Code

/** The cloud limits how many accounts and sign-ins a whole network may ask for. */
const isBusy = (error: unknown) =>
  ['auth/too-many-requests', 'auth/quota-exceeded'].includes(String((error as { code?: unknown } | null)?.code))

/** The error's own reason, or else `otherwise`. */
export function reasonOf(error: unknown, otherwise: TextKey = 'ALERT__OTHER_ERROR_MESSAGE'): TextKey {
  if (isOffline(error)) return 'ALERT__NO_CONNECTION_MESSAGE'
  // Before `isStorageFull`: the text of this error, too, may speak of a quota.
  if (isBusy(error)) return 'ERROR_WEBDICTIONARY_LOGIN__TOO_MANY_REQUESTS'
  if (isStorageFull(error)) return 'ALERT_DEVICE_STORAGE_ALMOST_FULL_MESSAGE'
  return isMatchOver(error) ? 'ALERT_MATCH__CANNOT_BE_JOINED' : otherwise
}

/** Says that something could not be done, and why if that is known. */
export const showFailure = (reason?: TextKey, error?: unknown): void =>
  showMessage('ALERT__ERROR_TITLE', reasonOf(error, reason))

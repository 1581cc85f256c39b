import { isOffline } from '#/core/ErrorModel'
import { alert } from '#/platform/alerts'
import { type TextKey, t } from '#/texts/texts'

/** Says that something could not be done, and why if that is known. A missing connection is the better reason. */
export const tellFailure = (reason: TextKey = 'ALERT__OTHER_ERROR_MESSAGE', error?: unknown): void =>
  alert(t('ALERT__ERROR_TITLE'), t(isOffline(error) ? 'ALERT__NO_CONNECTION_MESSAGE' : reason), [
    { text: t('ALERT__OK') },
  ])

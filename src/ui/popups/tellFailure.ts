import { alert } from '#/platform/alerts'
import { type TextKey, t } from '#/texts/texts'

/** Says that something could not be done, and why if that is known. */
export const tellFailure = (reason: TextKey = 'ALERT__OTHER_ERROR_MESSAGE'): void =>
  alert(t('ALERT__ERROR_TITLE'), t(reason), [{ text: t('ALERT__OK') }])

import { alert } from '#/platform/alerts'
import { type TextKey, type TextValues, t } from '#/texts/texts'

/** A message with nothing to choose. */
export const showMessage = (title: TextKey, message: TextKey, values?: TextValues): void =>
  alert(t(title), t(message, values), [{ text: t('ALERT__OK') }])

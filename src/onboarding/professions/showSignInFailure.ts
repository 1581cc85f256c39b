import { describeFailure, hasCodeOrMessage } from '#/accounts/describeFailure'
import { ErrorConstants } from '#/core/ErrorConstants'
import { alert } from '#/platform/alerts'
import { t } from '#/texts/texts'

const { USER_NOT_FOUND } = ErrorConstants.FIREBASE

/** Shows why a sign-in has failed. Offers no new account: companies prepare them for their people. */
export function showSignInFailure(failure: unknown): void {
  const { title, message } = hasCodeOrMessage(failure, USER_NOT_FOUND.Code, USER_NOT_FOUND.Message)
    ? {
        title: t('ALERT__ERROR_USER_NOT_FOUND_TITLE'),
        message: t('ALERT__ERROR_USER_NOT_FOUND_MESSAGE_BUSINESS'),
      }
    : describeFailure(failure)
  alert(title, message, [{ text: t('ALERT__OK') }])
}

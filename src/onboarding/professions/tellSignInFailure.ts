import { describeFailure, hasMark } from '#/accounts/describeFailure'
import { ErrorConstants } from '#/core/ErrorConstants'
import { alert } from '#/platform/alerts'
import { t } from '#/texts/texts'

const { USER_NOT_FOUND } = ErrorConstants.FIREBASE

/** Why a sign-in has failed. Nobody makes an account for a company by themselves, so none is offered. */
export function tellSignInFailure(failure: unknown): void {
  const { title, message } = hasMark(failure, USER_NOT_FOUND.Code, USER_NOT_FOUND.Message)
    ? {
        title: t('ALERT__ERROR_USER_NOT_FOUND_TITLE'),
        message: t('ALERT__ERROR_USER_NOT_FOUND_MESSAGE_BUSINESS'),
      }
    : describeFailure(failure)
  alert(title, message, [{ text: t('ALERT__OK') }])
}

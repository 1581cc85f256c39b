import { AppConfig } from '#/core/AppConfig'
import { ErrorConstants } from '#/core/ErrorConstants'
import { type TextKey, t } from '#/texts/texts'
import { reasonOf } from '#/ui/popups/showFailure'

const { APPLE, FIREBASE, GOOGLE, LOCAL_DATABASE } = ErrorConstants

/** By code or message, as failures carry only one of them that can be relied on. */
const known: [marks: (string | number)[], title: TextKey, message: TextKey][] = [
  [[FIREBASE.INVALID_EMAIL.Code], 'ALERT__ERROR_INVALID_EMAIL_TITLE', 'ALERT__ERROR_INVALID_EMAIL_MESSAGE'],
  [[FIREBASE.WRONG_PASSWORD.Code], 'ALERT__ERROR_WRONG_PASSWORD_TITLE', 'ALERT__ERROR_WRONG_PASSWORD_MESSAGE'],
  [[FIREBASE.WEAK_PASSWORD.Code], 'ALERT__ERROR_WEAK_PASSWORD_TITLE', 'ALERT__ERROR_WEAK_PASSWORD_MESSAGE'],
  [
    [
      FIREBASE.USER_NOT_FOUND.Code,
      FIREBASE.USER_NOT_FOUND.Message,
      GOOGLE.GOOGLE_NO_EMAIL.Message,
      GOOGLE.GOOGLE_ERROR_NO_EMAIL.Message,
    ],
    'ALERT__ERROR_USER_NOT_FOUND_TITLE',
    'ALERT__ERROR_USER_NOT_FOUND_MESSAGE',
  ],
  [
    [LOCAL_DATABASE.COULD_NOT_CREATE_LOCAL_USER.Message],
    'ALERT__ERROR_COULD_NOT_CREATE_USER_TITLE',
    'ALERT__ERROR_COULD_NOT_CREATE_USER_MESSAGE',
  ],
  [[FIREBASE.NO_CONNECTION.Code], 'ALERT__ERROR_TITLE', 'ALERT__NO_CONNECTION_MESSAGE'],
  [[GOOGLE.GOOGLE_ERROR.Code], 'ALERT__ERROR_GOOGLE_NOT_AVAILABLE_TITLE', 'ALERT__ERROR_GOOGLE_NOT_AVAILABLE_MESSAGE'],
  [
    [GOOGLE.LOGIN_CANCELLED.Code, GOOGLE.LOGIN_CANCELLED_2023.Code],
    'ALERT__ERROR_GOOGLE_LOGIN_CANCELLED_TITLE',
    'ALERT__ERROR_GOOGLE_LOGIN_CANCELLED_MESSAGE',
  ],
  [[APPLE.APPLE_ERROR.Code], 'ALERT__ERROR_APPLE_NOT_AVAILABLE_TITLE', 'ALERT__ERROR_APPLE_NOT_AVAILABLE_MESSAGE'],
  [
    [APPLE.LOGIN_CANCELLED.Code],
    'ALERT__ERROR_APPLE_LOGIN_CANCELLED_TITLE',
    'ALERT__ERROR_APPLE_LOGIN_CANCELLED_MESSAGE',
  ],
]

interface Failure {
  code?: unknown
  message?: unknown
  Code?: string | number
  Message?: string
}

/** True for an entry of `ErrorConstants` and for what failed with the entry's code or message. */
export const hasCodeOrMessage = (failure: unknown, ...marks: unknown[]): boolean => {
  const { code, message, Code, Message } = (failure ?? {}) as Failure
  return [code, message, Code, Message].some((mark) => mark !== undefined && marks.includes(mark))
}

/** What a learner is told when something about their account has failed. */
export function describeFailure(failure: unknown): { title: string; message: string } {
  const [, title, message] = known.find(([marks]) => hasCodeOrMessage(failure, ...marks)) ?? []
  if (title && message)
    return { title: t(title), message: t(message, { publisherMailSupport: AppConfig.PUBLISHER_MAIL_SUPPORT }) }
  const { Code, Message } = (failure ?? {}) as Failure
  return {
    title: t('ALERT__ERROR_TITLE'),
    message:
      Code !== undefined && Message !== undefined
        ? t('ALERT__CODE_X_MESSAGE_Y_MESSAGE', { code: Code, message: Message })
        : t(reasonOf(failure, 'ALERT__AN_ERROR_OCCURED_TITLE')),
  }
}

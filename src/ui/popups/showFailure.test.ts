import { ErrorModel, noConnection } from '#/core/ErrorModel'
import { reasonOf } from './showFailure'

const refusal = (code: string, message: string) => Object.assign(new Error(message), { code })

test.each([
  [
    'too many newcomers',
    refusal('auth/quota-exceeded', 'Exceeded quota'),
    'ERROR_WEBDICTIONARY_LOGIN__TOO_MANY_REQUESTS',
  ],
  [
    'too many sign-ins',
    ErrorModel.createFromErrorJson(refusal('auth/too-many-requests', 'Blocked')),
    'ERROR_WEBDICTIONARY_LOGIN__TOO_MANY_REQUESTS',
  ],
  ['a full browser', new DOMException('', 'QuotaExceededError'), 'ALERT_DEVICE_STORAGE_ALMOST_FULL_MESSAGE'],
  ['no connection', noConnection(), 'ALERT__NO_CONNECTION_MESSAGE'],
  ['something else', new Error(), 'ALERT__OTHER_ERROR_MESSAGE'],
])('reasonOf returns the right message for %s', (_, error, reason) => {
  expect(reasonOf(error)).toBe(reason)
})

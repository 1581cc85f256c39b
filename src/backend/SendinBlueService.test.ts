import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { UserModel } from '#/core/records/UserModel'
import { SendinBlueService } from './SendinBlueService'

const respond = jest.fn()
const logger = { logEvent: jest.fn(), logError: jest.fn() }

function serviceFor(mail: string) {
  const user = new UserModel()
  user.setMail(mail)
  user.setName('Zoë')
  const stateContainer = { getState: () => ({ user: { user } }) }
  return new SendinBlueService({ logger, sponsor: null, stateContainer } as unknown as ApplicationStore)
}

const answer = (status: number, content?: object) => new Response(content && JSON.stringify(content), { status })
const requests = () => respond.mock.calls.map(([url, { method, body }]) => [method, url, body && JSON.parse(body)])

beforeEach(() => {
  jest.clearAllMocks()
  respond.mockReset()
  Object.assign(globalThis, { fetch: respond })
  jest.replaceProperty(AppConfig, 'SENDINBLUE_API_URL', 'https://mails.test/')
  jest.replaceProperty(AppConfig, 'SENDINBLUE_API_KEY', 'key')
  jest.useFakeTimers({ now: new Date('2021-03-05T12:00:00Z') })
})
afterEach(() => {
  jest.restoreAllMocks()
  jest.useRealTimers()
})

it('makes the contact anew to have the confirmation sent again', async () => {
  respond
    .mockResolvedValueOnce(answer(200, { attributes: { CAMPAIGN_MAIL: 'zoe@work.test' } }))
    .mockResolvedValueOnce(answer(204))
    .mockResolvedValueOnce(answer(201, { id: 5 }))
  await serviceFor('zoe+app@home.test').resendOptInMail()
  await jest.advanceTimersByTimeAsync(0)

  const contact = 'https://mails.test/v3/contacts/zoe%2Bapp%40home.test'
  const attributes = expect.objectContaining({ CAMPAIGN_MAIL: 'zoe@work.test', LAST_OPTIN_MAIL_SENT: '2021-03-05' })
  expect(requests()).toEqual([
    ['GET', contact, undefined],
    ['DELETE', contact, undefined],
    ['POST', 'https://mails.test/v3/contacts', { email: 'zoe+app@home.test', listIds: [6], attributes }],
  ])
  expect(logger.logEvent).toHaveBeenCalledWith('send_in_blue_created_contact', { mail: 'zoe+app@home.test', id: 5 })
})

it('reports a contact that was refused as a failure', async () => {
  respond.mockResolvedValue(answer(400, { code: 'duplicate_parameter' }))
  await serviceFor('zoe@home.test').createContact('Mail', 'zoe@home.test')
  await jest.advanceTimersByTimeAsync(0)
  expect(logger.logEvent).not.toHaveBeenCalled()
  expect(logger.logError).toHaveBeenCalledWith(expect.any(Error), 'SEND_IN_BLUE_CONTACT_CREATION_FAILED')
})

it('takes somebody whom the service does not know for not confirmed', async () => {
  respond.mockResolvedValue(answer(404, { code: 'document_not_found' }))
  expect(await serviceFor('zoe@home.test').wasOptInDoubleConfirmed()).toBe(false)
  expect(logger.logError).not.toHaveBeenCalled()
})

it.each([
  ['a mail address', '', 'key'],
  ['the key', 'zoe@home.test', ''],
])('sends nothing without %s', async (_, mail, key) => {
  jest.replaceProperty(AppConfig, 'SENDINBLUE_API_KEY', key)
  await serviceFor(mail).deleteContact()
  await serviceFor(mail).createContact('Mail', mail)
  expect(respond).not.toHaveBeenCalled()
})

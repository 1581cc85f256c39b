/** @jest-environment node */
import { Outbox } from '../Outbox'
import { newFolder } from '../testFolder'
import { MailList } from './MailList'

test('MailList passes requests on to the service when it has a key, for the given address only', async () => {
  const folder = newFolder()
  Object.assign(process.env, { SENDINBLUE_API_URL: 'https://mails.test/', SENDINBLUE_API_KEY: 'key' })
  const answers = [new Response('{"id":5}', { status: 201 }), new Response(null, { status: 204 })]
  const requests: unknown[][] = []
  jest.spyOn(globalThis, 'fetch').mockImplementation(async (url, options) => {
    requests.push([options?.method, url, new Headers(options?.headers).get('api-key'), options?.body])
    return answers.shift() ?? new Response('{}', { status: requests.length === 3 ? 404 : 400 })
  })
  const outbox = new Outbox(folder)
  const mailList = new MailList(folder, outbox)
  const mail = 'zoe+app@home.test'
  expect(await mailList.ask('POST', mail, { USERNAME: 'Zoë', OPT_IN: true })).toEqual({ id: 5 })
  expect(await mailList.ask('DELETE', mail, {})).toBeNull()
  expect(await mailList.ask('GET', mail, {})).toBeNull()
  await expect(mailList.ask('PUT', mail, { FRIEND_INVITED: true })).rejects.toThrow('400')
  const contact = 'https://mails.test/v3/contacts/zoe%2Bapp%40home.test'
  expect(requests).toEqual([
    [
      'POST',
      'https://mails.test/v3/contacts',
      'key',
      JSON.stringify({ email: mail, listIds: [6], attributes: { USERNAME: 'Zoë' } }),
    ],
    ['DELETE', contact, 'key', undefined],
    ['GET', contact, 'key', undefined],
    ['PUT', contact, 'key', '{"attributes":{"FRIEND_INVITED":true}}'],
  ])
  for (const part of [mailList, outbox]) part.close()
})

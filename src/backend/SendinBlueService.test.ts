import type { ApplicationStore } from '#/core/ApplicationStore'
import { silentLogger, testCloud } from './testing/testCloud'

jest.mock('#/platform/credentials')

const cloud = testCloud()
const logger = { logEvent: jest.fn(), logError: jest.fn() }

async function learner(mail: string) {
  const { FirebaseDatabaseService, UserModel } = await cloud.device()
  const { SendinBlueService } = await import('./SendinBlueService')
  const user = new UserModel()
  user.setName('Zoë')
  if (mail)
    user.setFirebaseId((await new FirebaseDatabaseService(user, silentLogger()).registerWithMail(mail, 'secret')).uid)
  user.setMail(mail)
  const stateContainer = { getState: () => ({ user: { user } }) }
  return new SendinBlueService({ logger, sponsor: null, stateContainer } as unknown as ApplicationStore)
}

const until = async (condition: () => unknown) => {
  while (!(await condition())) await new Promise((resolve) => setTimeout(resolve, 2))
}
/** The links of the confirmation mails, the latest first. */
async function sentLinks() {
  const page = await (await fetch(`${cloud.url()}/outbox`)).text()
  return [...page.matchAll(/href="(\/confirm-mail[^"]+)"/g)].map(([, link]) => cloud.url() + link)
}

beforeEach(() => jest.clearAllMocks())

it('only the link in the latest confirmation mail confirms a user’s contact', async () => {
  const mailList = await learner('zoe+app@home.test')
  await mailList.createContact('Mail', 'zoe@work.test')
  await until(() => logger.logEvent.mock.calls.length)
  expect(logger.logEvent).toHaveBeenCalledWith('send_in_blue_created_contact', {
    mail: 'zoe+app@home.test',
    id: expect.any(Number),
  })
  expect(await mailList.resendOptInMail('')).toBe('sent')
  await until(async () => (await sentLinks()).length === 2)
  const [latest, former] = await sentLinks()
  expect((await fetch(former)).status).toBe(400)
  await mailList.updateAttributes({ attributes: { OPT_IN: true, FRIEND_INVITED: true } })
  expect(await mailList.wasOptInDoubleConfirmed()).toBe(false)
  expect((await fetch(latest)).status).toBe(200)
  expect(await mailList.wasOptInDoubleConfirmed()).toBe(true)
  expect(await mailList.resendOptInMail('')).toBe('confirmed')
  expect(await mailList.getContactAttributes()).toMatchObject({ CAMPAIGN_MAIL: 'zoe@work.test', FRIEND_INVITED: true })

  await mailList.createContact('Mail', 'zoe@work.test')
  await until(() => logger.logError.mock.calls.length)
  expect(logger.logError).toHaveBeenCalledWith(expect.anything(), 'SEND_IN_BLUE_CONTACT_CREATION_FAILED')
})

it('resendOptInMail creates a missing contact, but returns “failed” while the user isn’t signed in', async () => {
  const mailList = await learner('mia@home.test')
  const { sdk } = await cloud.device()
  await sdk.signOut(sdk.auth)
  expect(await mailList.resendOptInMail('mia@work.test')).toBe('failed')
  await sdk.signInWithEmailAndPassword(sdk.auth, 'mia@home.test', 'secret')
  expect(await mailList.resendOptInMail('mia@work.test')).toBe('sent')
  expect(await mailList.getContactAttributes()).toMatchObject({ CAMPAIGN_MAIL: 'mia@work.test' })
})

it('a user can neither read nor delete the contact of another', async () => {
  await (await learner('ben@home.test')).createContact('Mail', 'ben@home.test')
  await until(() => logger.logEvent.mock.calls.length)
  const stranger = await learner('eve@home.test')
  const { sdk } = await cloud.device()
  const ask = sdk.httpsCallable(sdk.functions, 'askMailList')
  expect((await ask({ method: 'GET', mail: 'ben@home.test', email: 'ben@home.test' })).data).toBeNull()
  await stranger.deleteContact()
  await sdk.signInWithEmailAndPassword(sdk.auth, 'ben@home.test', 'secret')
  await stranger.deleteContact()
  expect((await ask({ method: 'GET' })).data).toMatchObject({ attributes: { CAMPAIGN_MAIL: 'ben@home.test' } })
  await sdk.signOut(sdk.auth)
  await expect(ask({ method: 'GET' })).rejects.toMatchObject({ code: 'functions/unauthenticated' })
})

it('deleteContact and wasOptInDoubleConfirmed log no error for a user without a mail address', async () => {
  const mailList = await learner('')
  await mailList.deleteContact()
  expect(await mailList.wasOptInDoubleConfirmed()).toBe(false)
  expect(logger.logError).not.toHaveBeenCalled()
})

import { silentLogger, testCloud } from '#/backend/testing/testCloud'
import { AppConfig } from '#/core/AppConfig'
import { apple, google } from '#/platform/signIn'

const cloud = testCloud()

const generated = (name: string) => `${name}@${AppConfig.GENERATED_MAIL_DOMAIN}`
/** What Google hands over; the cloud for tests reads plain JSON in place of a signed token. */
const chooseGoogle = (mail: string) =>
  jest.mocked(google.signIn).mockResolvedValueOnce({ idToken: JSON.stringify({ sub: mail, email: mail }), mail })

async function makeService() {
  const { UserModel } = await cloud.device()
  const { AuthService } = await import('./AuthService')
  const service = new AuthService(silentLogger())
  return { service, AuthService, UserModel }
}

/** Somebody who has learnt without registering. */
async function anonymousLearner(name: string) {
  const { service, AuthService, UserModel } = await makeService()
  const password = AuthService.createPassword()
  const { uid } = await service.registerWithMail(generated(name), password)
  const user = UserModel.createFromObject({ FirebaseId: uid, Mail: generated(name), Password: password })
  return { service, uid, user, account: await service.getCurrentUser(uid) }
}

test('each new account has a long password of its own', async () => {
  const { AuthService } = await makeService()
  const passwords = [AuthService.createPassword(), AuthService.createPassword()]
  expect(new Set(passwords).size).toBe(2)
  expect(passwords[0]).toMatch(/^\S{32}$/)
})

test('registerWithGoogle turns the anonymous account into a Google account with the same id', async () => {
  const { service, uid, account } = await anonymousLearner('joining')
  chooseGoogle('zoe@gmail.test')
  const { user, credential } = await service.registerWithGoogle(account)
  expect(user).toEqual({ uid, email: 'zoe@gmail.test', campaignMail: 'zoe@gmail.test' })
  expect(await service.signInWithCredential(credential)).toMatchObject({ uid })

  chooseGoogle('zoe@gmail.test')
  expect(await service.signInWithGoogle()).toMatchObject({ user: { uid }, password: null })

  // The second time, too, as the first one has left no other account.
  await service.deleteCurrentUser('Google', 'zoe@gmail.test', credential, uid)
  for (const _ of ['once', 'again'])
    await expect(service.signInWithCredential(credential)).rejects.toMatchObject({ code: 'auth/user-not-found' })
})

test('when the address of a Google account is taken, the anonymous account stays as it was', async () => {
  const { service } = await anonymousLearner('first')
  await service.registerWithMail('taken@gmail.test', 'whatever')
  const { account, uid } = await anonymousLearner('second')
  chooseGoogle('taken@gmail.test')
  await expect(service.registerWithGoogle(account)).rejects.toMatchObject({
    ...{ code: 'auth/email-already-in-use', mail: 'taken@gmail.test' },
  })
  expect(await service.getCurrentUser(uid)).toMatchObject({ uid, email: generated('second') })
  expect(account?.providerData.map(({ providerId }) => providerId)).toEqual(['password'])
})

test.each([
  ['unknown@gmail.test', { message: 'Error: Your Google account does not have an e-mail address we know.' }],
  ['with-password@gmail.test', { code: 'auth/email-already-in-use', mail: 'with-password@gmail.test' }],
])('signInWithGoogle fails for %s, which no account has linked to Google', async (mail, failure) => {
  const { service } = await makeService()
  if ('code' in failure) await service.registerWithMail(mail, 'whatever')
  chooseGoogle(mail)
  await expect(service.signInWithGoogle()).rejects.toMatchObject(failure)
})

test('signInWithApple returns the account of registerWithApple, which throws without `HASH_KEY`', async () => {
  const { service, AuthService, UserModel } = await makeService()
  const key = AuthService.getAppleKey('00-1.ab/c+d')
  expect(key).toBe('00-1.abcd')
  jest.mocked(apple.signIn).mockResolvedValue({ user: '00-1.ab/c+d', mail: 'relay@apple.test' })
  await expect(service.registerWithApple(null, new UserModel())).rejects.toThrow('HASH_KEY')

  const { AppConfig: settings } = await import('#/core/AppConfig')
  Object.assign(settings, { HASH_KEY: 'abcdefghijklmnopqrst' })
  const { user, password } = await service.registerWithApple(null, new UserModel())
  expect(user).toMatchObject({ email: generated('00-1.abcd'), campaignMail: 'relay@apple.test' })
  expect(password).toMatch(/^[\da-f]{64}$/)
  expect(await service.signInWithApple(key)).toMatchObject({ user: { uid: user.uid }, password })
})

test('signInWithCredential returns undefined without a connection, and throws for a refused credential', async () => {
  const { service } = await makeService()
  jest
    .spyOn(service.firebaseConnector, 'signInWithCredential')
    .mockRejectedValueOnce({ code: 'auth/network-request-failed' })
    .mockRejectedValueOnce({ code: 'auth/invalid-credential' })
  const credential = { providerId: 'google.com', token: 'token' }
  expect(await service.signInWithCredential(credential)).toBeUndefined()
  await expect(service.signInWithCredential(credential)).rejects.toEqual({ code: 'auth/invalid-credential' })
})

test('deleteCurrentUser deletes an account only while that one is signed in', async () => {
  const { service, user, uid } = await anonymousLearner('leaving')
  const leave = () => service.deleteCurrentUser(user.getProvider(), user.getMail(), user.getPassword(), uid)
  const other = await anonymousLearner('staying')
  await leave()
  expect(await service.getCurrentUser(other.uid)).not.toBeNull()
  expect(await service.signInWithMail(generated('leaving'), `${user.getPassword()}`)).toMatchObject({ uid })
  await leave()
  expect(await service.getCurrentUser(uid)).toBeNull()
  await leave()
})

import { testCloud } from '#/backend/testing/testCloud'
import { AppConfig } from '#/core/AppConfig'
import { UserModel } from '#/core/records/UserModel'
import { makeStore } from '#/core/testing/makeStore'
import { apple, google } from '#/platform/signIn'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import type { Provider } from './takeAccount'

jest.mock('#/platform/connectivity', () => ({ isConnected: async () => true, onConnectivityChange: () => () => {} }))

const cloud = testCloud()
const { PROVIDER } = AppConfig

/** Requests to the service for accounts: each does its work, and the answer to the one with this number is lost. */
const line = { requests: 0, lost: 0 }

async function openPhone() {
  line.lost = 0
  const { sdk, FirebaseDatabaseService } = await cloud.device()
  const { fetch } = globalThis
  const loseAnswer = async (...request: Parameters<typeof fetch>) => {
    const answer = await fetch(...request)
    if (!/identitytoolkit|securetoken/.test(`${request[0]}`) || ++line.requests !== line.lost) return answer
    // Where the request itself fails, the cloud's library keeps the process awake for half a minute.
    return { json: () => Promise.reject(new TypeError('Network request failed')) }
  }
  Object.assign(globalThis, { fetch: loseAnswer })
  const { AuthService } = await import('./AuthService')
  const { registerAnonymously } = await import('./registerAnonymously')
  const { startWithUser } = await import('./startWithUser')
  const { getAccountOf, takeAccount } = await import('./takeAccount')
  const { store } = makeStore({ content: { resetProgressAllWords: jest.fn() } })
  const database = new LocalDatabaseService(store.logger)
  const auth = new AuthService(store.logger)

  const { uid, mail, password } = await registerAnonymously(store.logger)
  const account = { FirebaseId: uid, Mail: mail, Password: password, Provider: PROVIDER.ANONYMOUS }
  const user = await database.createNewUser(UserModel.createFromObject({ ...account, Name: 'Kora', Locale: 'en' }))
  await database.createUserTablesWithoutUserLanguage(user)
  await new FirebaseDatabaseService(user, store.logger).syncUser(user)
  await store.setUser(user)

  const ways = {
    [PROVIDER.MAIL]: async (name: string) => {
      const account = await getAccountOf(store.user, auth)
      return {
        user: await auth.registerWithMail(`${name}@example.org`, 'secret', account, store.user),
        login: 'secret',
      }
    },
    [PROVIDER.APPLE]: async (name: string) => {
      jest.mocked(apple.signIn).mockResolvedValueOnce({ user: name, mail: null })
      const { user, password } = await auth.registerWithApple(await getAccountOf(store.user, auth), store.user)
      return { user, login: password }
    },
    [PROVIDER.GOOGLE]: async (name: string) => {
      chooseGoogle(name)
      const { user, credential } = await auth.registerWithGoogle(await getAccountOf(store.user, auth), store.user)
      return { user, login: credential }
    },
  }
  const chooseGoogle = (name: string) => {
    const mail = `${name}@gmail.test`
    jest.mocked(google.signIn).mockResolvedValueOnce({ idToken: JSON.stringify({ sub: name, email: mail }), mail })
  }
  return {
    uid,
    async register(provider: Provider, name: string) {
      const { user, login } = await ways[provider](name)
      await takeAccount(store, store.user, provider, { uid: user.uid, email: user.email }, login)
    },
    /** Hours later, when the sign-in has ended. */
    async upload() {
      await sdk.signOut(sdk.auth)
      await new FirebaseDatabaseService(store.user, store.logger).syncUser(store.user)
    },
    async restart() {
      await sdk.signOut(sdk.auth)
      expect(await startWithUser(store, await database.getUser(user.getId()))).toMatchObject({ needsLogin: false })
    },
    getUser: () => database.getUser(user.getId()),
    /** As on another device, which knows only what the learner does. */
    logIn(provider: Provider, name: string) {
      if (provider === PROVIDER.MAIL) return auth.signInWithMail(`${name}@example.org`, 'secret')
      if (provider === PROVIDER.APPLE) return auth.signInWithApple(name).then(({ user }) => user)
      chooseGoogle(name)
      return auth.signInWithGoogle().then(({ user }) => user)
    },
  }
}

describe.each([PROVIDER.MAIL, PROVIDER.APPLE, PROVIDER.GOOGLE])('a registration by %s', (provider) => {
  beforeAll(() => Object.assign(AppConfig, { HASH_KEY: 'abcdefghijklmnopqrst' }))

  test.each(['another try', 'the next start'])('that breaks off anywhere is finished by %s', async (finish) => {
    for (let lost = 1; ; lost++) {
      const name = `${provider}${finish.length}x${lost}`.toLowerCase()
      const phone = await openPhone()
      Object.assign(line, { requests: 0, lost })
      const failure = await phone.register(provider, name).catch((error) => error.code)
      if (line.requests < lost) break
      expect([lost, failure]).toEqual([lost, 'auth/network-request-failed'])
      await phone.upload()
      if (finish === 'the next start') await phone.restart()
      // Before the first change, a start has nothing to finish.
      if ((await phone.getUser()).getProvider() === PROVIDER.ANONYMOUS) await phone.register(provider, name)
      expect([lost, (await phone.getUser()).getProvider()]).toEqual([lost, provider])
      expect(await phone.logIn(provider, name)).toMatchObject({ uid: phone.uid })
    }
  })
})

/** @jest-environment node */
import '../nodeFetch'
import {
  type Auth,
  confirmPasswordReset,
  createUserWithEmailAndPassword,
  deleteUser,
  EmailAuthProvider,
  fetchSignInMethodsForEmail,
  GoogleAuthProvider,
  linkWithCredential,
  reauthenticateWithCredential,
  sendPasswordResetEmail,
  signInAnonymously,
  signInWithCredential,
  signInWithEmailAndPassword,
  signOut,
  type User,
  updateEmail,
  updatePassword,
} from 'firebase/auth'
import { ref, set } from 'firebase/database'
import { startTestCloud, type TestClient } from '../testClient'

let cloud: Awaited<ReturnType<typeof startTestCloud>>
let client: TestClient
let auth: Auth

const google = (sub: string, email?: string, more = {}) =>
  GoogleAuthProvider.credential(JSON.stringify({ sub, email, ...more }))

beforeAll(async () => {
  cloud = await startTestCloud()
  client = cloud.connect()
  auth = client.auth
  await createUserWithEmailAndPassword(auth, 'Taken@example.com', 'secret')
})

afterAll(() => cloud.close())

const refusals: [what: string, code: string, attempt: () => Promise<unknown>][] = [
  [
    'registration',
    'auth/email-already-in-use',
    () => createUserWithEmailAndPassword(auth, 'taken@EXAMPLE.com', 'other password'),
  ],
  ['registration', 'auth/weak-password', () => createUserWithEmailAndPassword(auth, 'weak@example.com', '12345')],
  ['registration', 'auth/invalid-email', () => createUserWithEmailAndPassword(auth, 'nobody', 'secret')],
  ['sign-in', 'auth/wrong-password', () => signInWithEmailAndPassword(auth, 'taken@example.com', 'Secret')],
  ['sign-in', 'auth/user-not-found', () => signInWithEmailAndPassword(auth, 'unknown@example.com', 'secret')],
  ['sign-in', 'auth/invalid-email', () => signInWithEmailAndPassword(auth, 'nobody', 'secret')],
  ['reset', 'auth/user-not-found', () => sendPasswordResetEmail(auth, 'unknown@example.com')],
  ['reset', 'auth/invalid-action-code', () => confirmPasswordReset(auth, 'made up', 'new secret')],
  [
    'sign-in with an old token',
    'auth/invalid-credential',
    () => signInWithCredential(auth, google('1', 'a@example.com', { exp: 1 })),
  ],
  [
    'sign-in with a made-up token',
    'auth/invalid-credential',
    () => signInWithCredential(auth, GoogleAuthProvider.credential('made up')),
  ],
]

test.each(refusals)('%s fails with %s', async (_, code, attempt) => {
  await expect(attempt()).rejects.toMatchObject({ code })
})

test('a generated account can change its mail address and password, but only soon after a sign-in', async () => {
  const { user } = await createUserWithEmailAndPassword(auth, 'generated@example.com', 'secret')
  const others = cloud.connect()
  await signInWithEmailAndPassword(others.auth, 'generated@example.com', 'secret')
  await expect(updateEmail(user, 'taken@example.com')).rejects.toMatchObject({ code: 'auth/email-already-in-use' })

  cloud.ageSignIns()
  const tooOld = { code: 'auth/requires-recent-login' }
  await expect(updateEmail(user, 'own@example.com')).rejects.toMatchObject(tooOld)
  await expect(deleteUser(user)).rejects.toMatchObject(tooOld)
  await reauthenticateWithCredential(user, EmailAuthProvider.credential('generated@example.com', 'secret'))
  await updateEmail(user, 'own@example.com')
  await updatePassword(user, 'new secret')

  await signOut(auth)
  const again = await signInWithEmailAndPassword(auth, 'own@example.com', 'new secret')
  expect(again.user.uid).toBe(user.uid)
  // The other device has to sign in anew.
  await expect((others.auth.currentUser as User).getIdToken(true)).rejects.toMatchObject({
    code: 'auth/user-token-expired',
  })
  await deleteUser(again.user)
  await expect(signInWithEmailAndPassword(auth, 'own@example.com', 'new secret')).rejects.toMatchObject({
    code: 'auth/user-not-found',
  })
})

test('a Google account can be linked to one account only, and signs in to it', async () => {
  const { user } = await signInAnonymously(auth)
  await linkWithCredential(user, google('7', 'zoe@example.com'))
  expect(user).toMatchObject({ email: 'zoe@example.com', isAnonymous: false })
  expect((await signInWithCredential(auth, google('7', 'zoe@example.com'))).user.uid).toBe(user.uid)
  await expect(signInWithCredential(auth, google('8', 'zoe@example.com'))).rejects.toMatchObject({
    code: 'auth/account-exists-with-different-credential',
  })
  expect(await fetchSignInMethodsForEmail(auth, 'zoe@example.com')).toEqual(['google.com'])
  expect(await fetchSignInMethodsForEmail(auth, 'taken@example.com')).toEqual(['password'])
  expect(await fetchSignInMethodsForEmail(auth, 'unknown@example.com')).toEqual([])

  const other = await signInWithEmailAndPassword(auth, 'taken@example.com', 'secret')
  await expect(linkWithCredential(other.user, google('7'))).rejects.toMatchObject({
    code: 'auth/credential-already-in-use',
  })
})

test('the link of a reset mail sets a new password, once', async () => {
  await createUserWithEmailAndPassword(auth, 'forgetful@example.com', 'forgotten')
  await sendPasswordResetEmail(auth, 'forgetful@example.com')
  const outbox = await (await fetch(`${cloud.url}/outbox`)).text()
  const link = cloud.url + outbox.match(/href="([^"]+)"/)?.[1]
  expect(await (await fetch(link)).text()).toContain('forgetful@example.com')
  const choose = (password: string) => fetch(link, { method: 'POST', body: new URLSearchParams({ password }) })
  expect((await choose('short')).status).toBe(400)
  expect((await choose('remembered')).status).toBe(200)
  expect((await choose('stolen?')).status).toBe(400)
  await signInWithEmailAndPassword(auth, 'forgetful@example.com', 'remembered')
})

test('a token that the cloud refuses loses its rights until the next sign-in', async () => {
  const { user } = await signInWithEmailAndPassword(auth, 'taken@example.com', 'secret')
  const own = ref(client.database, `publicInformation/${user.uid}/name`)
  await set(own, 'before')
  cloud.refuseTokens()
  jest.spyOn(console, 'warn').mockImplementation()
  await expect(set(own, 'refused')).rejects.toMatchObject({ code: 'PERMISSION_DENIED' })
  await signInWithEmailAndPassword(auth, 'taken@example.com', 'secret')
  await set(own, 'after')
  expect(cloud.database.read(`publicInformation/${user.uid}/name`)).toBe('after')
})

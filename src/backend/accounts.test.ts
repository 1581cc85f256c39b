import type { User } from 'firebase/auth'
import { IntendedAccount } from '#/core/IntendedAccount'
import { google } from '#/platform/signIn'
import { path } from './path'
import { silentLogger, testCloud } from './testing/testCloud'

jest.mock('#/platform/credentials')
jest.mock('#/platform/signIn', () => ({
  google: { isAvailable: () => true, signIn: jest.fn(), signInSilently: jest.fn() },
}))

const cloud = testCloud()

async function serviceFor(mail = '', password = '') {
  const { FirebaseDatabaseService, UserModel } = await cloud.device()
  const user = new UserModel()
  user.setMail(mail)
  user.setPassword(password)
  return Object.assign(new FirebaseDatabaseService(user, silentLogger()), { owner: user })
}

/** An account that onboarding made, as `AuthService` sees it. */
async function generatedAccount(mail: string) {
  const service = await serviceFor()
  const { uid } = await service.registerWithMail(mail, 'generated')
  return {
    service,
    uid,
    account: (await service.getCurrentUser()) as User,
    user: (await serviceFor(mail, 'generated')).owner,
  }
}

describe('a generated account', () => {
  it.each([
    ['taken@example.com', 'long enough', 'auth/email-already-in-use'],
    ['new@example.com', 'weak', 'auth/weak-password'],
  ])('keeps its login when registering it with “%s” and “%s” fails', async (mail, password, code) => {
    const generated = `${code.slice(5)}@example.com`
    await (await serviceFor()).registerWithMail('taken@example.com', 'whatever').catch(() => {})
    const { service, uid, account, user } = await generatedAccount(generated)
    await expect(service.registerWithMail(mail, password, account, user)).rejects.toMatchObject({ code })
    expect(await service.signInWithMail(generated, 'generated')).toMatchObject({ uid })
    // It would open the account of somebody else.
    expect((await IntendedAccount.read(uid))?.mail).not.toBe('taken@example.com')
  })
})

it('a registration without an answer can be repeated, even after a try with an address that is in use', async () => {
  await (await serviceFor()).registerWithMail('used@example.com', 'whatever').catch(() => {})
  const { service, uid, account, user } = await generatedAccount('unanswered@example.com')
  user.setFirebaseId(uid)
  // The account has this login now, but the learner's record doesn't know.
  await service.registerWithMail('first@example.com', 'first password', account, user)
  await expect(service.registerWithMail('used@example.com', 'second password', account, user)).rejects.toMatchObject({
    code: 'auth/email-already-in-use',
  })
  expect(await service.registerWithMail('first@example.com', 'first password', account, user)).toMatchObject({ uid })
})

it('deleteAuthUser deletes a generated account long after its last sign-in', async () => {
  const { service, account } = await generatedAccount('old@example.com')
  const later = Date.now() + 600_000
  const clock = jest.spyOn(Date, 'now').mockImplementation(() => later)
  await service.deleteAuthUser(account, 'Anonymous', 'old@example.com', 'generated')
  clock.mockRestore()
  expect(await service.getCurrentUser()).toBeNull()
  await expect(service.signInWithMail('old@example.com', 'generated')).rejects.toMatchObject({
    code: 'auth/user-not-found',
  })
})

it('signInWithCredential renews an expired Google sign-in, and fails if the user cancels that', async () => {
  const service = await serviceFor()
  const token = (exp: number) => JSON.stringify({ sub: 'google-1', email: 'zoe@gmail.test', exp })
  const expired = { providerId: 'google.com', token: token(1) }
  jest.mocked(google.signInSilently).mockResolvedValueOnce(null)
  jest.mocked(google.signIn).mockRejectedValueOnce({ code: '12501' })
  await expect(service.signInWithCredential(expired)).rejects.toMatchObject({ code: '12501' })
  jest.mocked(google.signIn).mockClear()
  jest.mocked(google.signInSilently).mockResolvedValueOnce({ idToken: token(Date.now()), mail: 'zoe@gmail.test' })
  expect(await service.signInWithCredential(expired, true)).toMatchObject({ email: 'zoe@gmail.test' })
  expect(google.signIn).not.toHaveBeenCalled()
})

it('signInWithCredential renews an expired Google sign-in only with the same Google account', async () => {
  const service = await serviceFor()
  const account = (name: string) => {
    const mail = `${name}@gmail.test`
    return { mail, idToken: JSON.stringify({ sub: name, email: mail, exp: Date.now() }) }
  }
  const expired = { providerId: 'google.com', token: '{"exp":1}', mail: 'yara@gmail.test' }
  jest.mocked(google.signInSilently).mockResolvedValue(account('ben'))
  jest.mocked(google.signIn).mockResolvedValueOnce(account('ben')).mockResolvedValueOnce(account('yara'))
  await expect(service.signInWithCredential(expired)).rejects.toMatchObject({ code: 'auth/invalid-credential' })
  expect(await service.signInWithCredential(expired, true)).toMatchObject({ email: 'yara@gmail.test' })
})

it('isDeleted returns undefined, not false, for an account that the cloud’s owner has deleted', async () => {
  const { service, uid } = await generatedAccount('early@example.com')
  const { deleteUser, signInWithEmailAndPassword } = (await cloud.device()).sdk
  const { connectTo } = await import('../../local-cloud/testClient')
  const second = connectTo(cloud.url())
  const { user } = await signInWithEmailAndPassword(second.auth, 'early@example.com', 'generated')
  await deleteUser(user)
  expect(await service.isDeleted(uid)).toBeUndefined()
  await second.close()
})

it('the cloud refuses what a second device writes for a deleted user', async () => {
  const { service, uid } = await generatedAccount('two@example.com')
  const { onDisconnect, ref, set, signInWithEmailAndPassword } = (await cloud.device()).sdk
  const { connectTo } = await import('../../local-cloud/testClient')
  const second = connectTo(cloud.url())
  await signInWithEmailAndPassword(second.auth, 'two@example.com', 'generated')
  const online = ref(second.database, `users/${uid}/user/Online`)
  await onDisconnect(online).set(0)
  await set(online, 2)
  expect(await service.isDeleted(uid)).toBe(false)
  // The second time after a deletion that broke off.
  for (const _ of ['first', 'second']) await service.deleteFirebaseUser(uid)
  expect(await service.isDeleted(uid)).toBe(true)
  // Only the learner may ask.
  expect(await service.isDeleted('somebody else')).toBeUndefined()
  // The rules know a deletion by its millisecond.
  await new Promise((resolve) => setTimeout(resolve, 5))
  const warn = jest.spyOn(console, 'warn').mockImplementation()
  await expect(set(online, 2)).rejects.toMatchObject({ code: 'PERMISSION_DENIED' })
  await expect(set(ref(second.database, `publicInformation/${uid}/name`), 'Me')).rejects.toThrow()
  warn.mockRestore()
  await second.close()
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect([cloud.read(`users/${uid}`), cloud.read(`publicInformation/${uid}`)]).toEqual([null, null])
})

it('an account with an invalid league id can be deleted', async () => {
  const { service, uid } = await generatedAccount('stuck@example.com')
  cloud.write(`users/${uid}/user/QuorvoLeague`, 'a/b')
  await service.deleteFirebaseUser(uid)
  expect(cloud.read(`users/${uid}`)).toBeNull()
})

it('deleteFirebaseUser removes the user’s name wherever others see it, and their presence is never written again', async () => {
  const { database, sdk } = await cloud.device()
  const month = 'challengeLeagues/cup/2031_01'
  const friend = await generatedAccount('friend@example.com')
  const { service, uid } = await generatedAccount('gone@example.com')
  await service.setUserOnline(uid, 2, 'device')
  const league = { leaguePoints: 3, leaguePointsOpen: 3 }
  await database.updateEverywhere({
    [path('quorvoLeagues', 'league', 'league')]: { ...league, membersCount: 2 },
    [path('friends', uid, friend.uid)]: { name: 'Friend' },
    [path('friends', friend.uid, uid)]: { name: 'Gone' },
    [path('users', uid, 'user', 'QuorvoLeague')]: 'league',
    [path('quorvoLeagues', 'league', 'members', uid)]: { name: 'Gone' },
    [path('publicInformation', uid)]: { name: 'Gone', score: 5 },
  })
  const gone = (await serviceFor()).owner
  gone.setFirebaseId(uid)
  gone.setName('Gone')
  const joined = new Date(2031, 0, 15).getTime()
  await service.joinChallengeLeague(gone, joined, 'cup')
  cloud.write(`${month}/${uid}/matches/first_homeUser`, { score: 5, homeUser: 'Gone' })
  cloud.write('challenges', { 1: { data: { startTime: 1, endTime: 2 } } })
  const division = { startTime: 1, endTime: 2, country: 'de', score: 0 }
  await service.signUpToChallenge('1', division, uid, { name: 'Gone', points: 5 })
  // Its sponsor has ended this one.
  cloud.write(`users/${uid}/challenges/2`, division)
  await service.deleteFirebaseUser(uid)
  expect(JSON.stringify(cloud.read(''))).not.toContain('"Gone"')
  expect(cloud.read(month)).toMatchObject({ count: 1, [uid]: { data: { score: 0 } } })
  expect(cloud.read('challenges')).toMatchObject({ 1: { participants: { [uid]: { name: '', points: 5 } } } })
  await service.setUserOnline(uid, 2, 'device')
  // The cloud writes what was armed for the end of this connection.
  sdk.goOffline(sdk.database)
  sdk.goOnline(sdk.database)
  expect(await database.read(path('users', uid))).toBeNull()

  await service.signInWithMail('friend@example.com', 'generated')
  expect(await database.read(path('friends', friend.uid))).toBeNull()
  expect(await database.read(path('quorvoLeagues', 'league'))).toEqual({ league: { ...league, membersCount: 1 } })
})

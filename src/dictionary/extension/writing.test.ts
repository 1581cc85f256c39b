import { silentLogger, testCloud } from '#/backend/testing/testCloud'
import { SharedStorageService } from '#/core/SharedStorageService'
import { FirebaseDatabaseService } from './FirebaseDatabaseService'

jest.mock('#/platform/credentials')
jest.mock('#/platform/sharedStore')
jest.mock('#/platform/files')
jest.mock('#/platform/notifications', () => ({ getPushToken: async () => null }))

const cloud = testCloud()
const shared = new SharedStorageService()
const course = { language: 'Portuguese - Brazil', title: 'Personal' }

async function learner() {
  const { FirebaseDatabaseService: AppService, UserModel } = await cloud.device()
  const user = new UserModel()
  user.setMail(`${Math.random()}@example.com`)
  user.setPassword('secret')
  const { uid } = await new AppService(user, silentLogger()).registerWithMail(user.getMail(), 'secret')
  user.setFirebaseId(uid)
  return { user, uid }
}

const items = (uid: string) => cloud.read(`users/${uid}/Courses/PortugueseBrazil/Personal`) as Record<string, unknown>

it('the extension stores words as the app does, and a word stays listed until its last sense is removed', async () => {
  const { user, uid } = await learner()
  const service = new FirebaseDatabaseService(user)
  const change = (name: 'addToDictionary' | 'removeFromDictionary', sense: string) =>
    service[name](uid, course.language, course.title, `verbaro_${sense}`, { Word: 'banco', Misc: sense })
  await change('addToDictionary', 'a.1')
  await change('addToDictionary', 'a 2')
  await change('addToDictionary', 'a.1')
  const { settings_autoIncrement, ...words } = items(uid)
  expect(settings_autoIncrement).toBe(3)
  expect(Object.values(words).map((item) => (item as { Word: object }).Word)).toEqual(
    expect.arrayContaining([
      { Word: 'banco', Misc: 'a.1', ID: 1, Package: 1, Personal: true },
      { Word: 'banco', Misc: 'a 2', ID: 2, Package: 1, Personal: true },
    ]),
  )

  await service.syncDictionary(user, [course])
  expect(await shared.isWordIdentifierInIndices(uid, 'verbaro_a.1')).toEqual(['br'])
  expect(await change('removeFromDictionary', 'a.1')).toBe(true)
  expect(await change('removeFromDictionary', 'unknown')).toBe(true)
  await service.syncDictionary(user, [course])
  expect(await shared.isWordIdentifierInIndices(uid, 'verbaro_a.1')).toEqual([])
  expect(await shared.isWordInIndices(uid, 'banco')).toEqual(['br'])
  await change('removeFromDictionary', 'a 2')
  await service.syncDictionary(user, [course])
  expect(await shared.isWordInIndices(uid, 'banco')).toEqual([])
})

it('the extension signs in as its user if there is no session, or another user’s', async () => {
  const { user, uid } = await learner()
  const { sdk } = await cloud.device()
  const add = () =>
    new FirebaseDatabaseService(user).addToDictionary(uid, course.language, course.title, 'verbaro_1', { Word: 'gato' })
  await sdk.signOut(sdk.auth)
  await add()
  expect(sdk.auth.currentUser?.uid).toBe(uid)

  // Another user's session.
  await learner()
  await add()
  expect(sdk.auth.currentUser?.uid).toBe(uid)

  user.setFirebaseId('somebody-else')
  const refused = new FirebaseDatabaseService(user).addToDictionary('somebody-else', 'English', 'Personal', 'v', {})
  await expect(refused).rejects.toThrow(/permission_denied/i)

  user.setPassword('')
  await sdk.signOut(sdk.auth)
  await expect(add()).rejects.toThrow('no password')
})

import { getCredentials } from '#/platform/credentials'
import * as windows from '#/platform/ownWindow'
import { getItem } from '#/platform/sharedStore'
import { AppConfig } from './AppConfig'
import { EncryptionHelper } from './EncryptionHelper'
import { type Password, UserModel } from './records/UserModel'
import { SharedStorageService } from './SharedStorageService'

jest.mock('#/platform/credentials')
jest.mock('#/platform/sharedStore')

const service = new SharedStorageService()

const makeUser = (firebaseId: string, mail: string, password: Password) => {
  const user = new UserModel()
  user.setFirebaseId(firebaseId)
  user.setMail(mail)
  user.setPassword(password)
  return user
}

test('mail and password reach the secure store only', async () => {
  for (const password of ['se"cret', { providerId: 'google.com', token: 't' }]) {
    const user = makeUser('fid', 'a@b.c', password)
    await service.setUser(user)
    expect([user.getMail(), user.getPassword()]).toEqual(['a@b.c', password])
    expect(await getCredentials('fid')).toEqual({ username: '"a@b.c"', password: JSON.stringify(password) })
    expect(JSON.parse((await getItem(AppConfig.APP_GROUP, 'user')) ?? '')).toMatchObject({ Mail: '', Password: '' })
    const stored = await service.getUser()
    expect([stored?.getMail(), stored?.getPassword()]).toEqual(['a@b.c', password])
  }

  await service.setUser(makeUser('', 'a@b.c', 'secret'))
  expect(await getItem(AppConfig.APP_GROUP, 'user')).not.toMatch(/a@b.c|secret/)

  const rows = [
    { FirebaseId: 'fid', Mail: '' },
    { FirebaseId: '', Mail: 'kept' },
  ]
  await EncryptionHelper.addCredentialsToUsersObjects(rows)
  expect(rows.map(({ Mail }) => Mail)).toEqual(['a@b.c', 'kept'])
})

test('removeUser leaves the stored user alone if it is another one', async () => {
  await service.setUser(makeUser('ben', '', ''))
  await service.removeUser('anna')
  expect((await service.getUser())?.getFirebaseId()).toBe('ben')
  await service.removeUser('ben')
  expect(await service.getUser()).toBeNull()
})

test('a user has up to three dictionary languages', async () => {
  await service.setUser(makeUser('languages', '', ''))
  expect(await service.getDictionaryLanguages()).toEqual([])
  await service.setDictionaryLanguages(['en', 'de', 'en', undefined, 'fr', 'es'])
  expect(await service.getDictionaryLanguages()).toEqual(['en', 'de', 'fr'])
})

test('isWordInIndices returns the languages whose personal courses have the word', async () => {
  await service.addWordsToIndex('u', 'en', ['constructor', 'Car', 'car', 'dog', 'car'], ['verbaro_1'])
  await service.addWordsToIndex('u', 'de', ['car'], [])
  expect(await service.isWordInIndices('u', 'car')).toEqual(['en', 'de'])
  expect(await service.isWordInIndices('u', 'toString')).toEqual([])
  expect(await service.getWordIndex('u', 'c')).toEqual({ constructor: ['en'], Car: ['en'], car: ['en', 'de'] })
  await service.removeWordsFromIndex('u', 'en', ['car', 'constructor', 'cat'], ['verbaro_1'])
  expect(await service.getWordIndex('u', 'c')).toEqual({ Car: ['en'], car: ['de'] })
  expect(await service.getWordIdentifierIndex('u', 'v')).toEqual({})
})

test('new personal courses are kept until resetPersonalCourses is called', async () => {
  const course = { language: 'English', title: 'Personal' }
  expect(await service.getPersonalCourses('')).toBeNull()
  await service.addPersonalCourses('u', [course, course])
  expect(await service.getPersonalCourses('u')).toEqual([course])
  await service.resetPersonalCourses('u')
  expect(await service.getPersonalCourses('u')).toBeNull()
})

test('two changes of the word index at once lose nothing', async () => {
  await Promise.all(['de', 'en', 'fr'].map((code) => service.addWordsToIndex('uid', code, ['taxi'], ['verbaro_taxi'])))
  expect(await service.isWordInIndices('uid', 'taxi')).toEqual(['de', 'en', 'fr'])
})

test('a window keeps its own user’s dictionary languages when another window changes the user', async () => {
  const ownLearner = jest.spyOn(windows, 'readWindowValue').mockReturnValue({ id: 1, account: 'anna' })
  await service.setDictionaryLanguages(['de'])
  await service.setUser(makeUser('ben', '', ''))
  expect(await service.getDictionaryLanguages()).toEqual(['de'])
  ownLearner.mockRestore()
  expect(await service.getDictionaryLanguages()).toEqual([])
})

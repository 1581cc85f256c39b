import { EventModel } from '#/core/records/EventModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { WordModel } from '#/core/records/WordModel'
import * as credentials from '#/platform/credentials'
import * as device from './testing/deviceDouble'
import { makeUser, rowsOf, service, storeProgress } from './testing/testService'

const { entries, setFull } = device
const USERS = ['DBTindrelV2', 'User'] as const
const person = (name: string, fields: object = {}) => makeUser(99, { Name: name, OnboardingCompleted: true, ...fields })

test('users get new ids, and their passwords never reach the table', async () => {
  const user = person('Ann', { FirebaseId: 'f1', Mail: 'ann@b.c', Password: 'secret' })
  const created = await service.createNewUser(user)
  expect([created.getId(), created.getMail(), created.getPassword()]).toEqual([1, 'ann@b.c', 'secret'])
  await service.createNewUser(person('Ben', { Mail: 'ben@b.c', Password: 'secret' }))
  await service.createNewUser(person('placeholder', { OnboardingCompleted: false }))
  await service.createNewUser(person('restored', { OnboardingCompleted: null }))
  expect([...entries.values()].join()).not.toMatch(/@b\.c|secret/)

  expect((await service.getUsers()).map((each) => each.getName())).toEqual(['Ann', 'Ben', 'restored'])
  expect((await service.getUsersObjects()).map(({ ID, Mail }) => [ID, Mail])).toEqual([
    [1, 'ann@b.c'],
    [2, ''],
    [4, ''],
  ])
  await service.deleteUser(4)
  expect((await service.createNewUser(person('Cem'))).getId()).toBe(5)
})

test('users whose credentials can’t be read are still returned', async () => {
  await service.createNewUser(person('Ann', { FirebaseId: 'f1', Mail: 'ann@b.c', Password: 'secret' }))
  jest.spyOn(credentials, 'getCredentials').mockRejectedValue(new Error('The key is gone'))
  expect((await service.getUsers()).map((user) => [user.getName(), user.getMail()])).toEqual([['Ann', '']])
  expect((await service.getUserByFirebaseId('f1'))?.getId()).toBe(1)
  jest.restoreAllMocks()
})

test('passwords stay in the table of users until they are stored safely', async () => {
  await service.databaseConnector.createTable(...USERS, [])
  await service.databaseConnector.insertMultiple(...USERS, [
    { ID: 1, FirebaseId: 'early', Mail: 'a@b.c', Password: 'secret', Name: 'Ann' },
    { ID: 3, FirebaseId: 'other', Mail: '', Password: '', Name: 'Ben' },
  ])
  jest.spyOn(credentials, 'setCredentials').mockRejectedValueOnce(new Error('locked'))
  await expect(service.encryptCredentialsInitially()).rejects.toThrow('locked')
  expect(await rowsOf(...USERS)).toMatchObject([{ Password: 'secret' }, {}])

  await service.encryptCredentialsInitially()
  expect(await service.databaseConnector.queryTable(...USERS)).toMatchObject([
    { ID: 1, Name: 'Ann', Mail: '', Password: '' },
    { ID: 3, Name: 'Ben' },
  ])
  expect(await credentials.getCredentials('early')).toMatchObject({ username: '"a@b.c"' })
})

test('only one user is active, and updateUser keeps fields that it isn’t given', async () => {
  await expect(service.getActiveUser()).rejects.toMatchObject({ code: 2200, message: 'No user found' })
  await expect(service.activateUser(person('Ann'))).rejects.toMatchObject({ code: 2010 })
  for (const name of ['Ann', 'Ben', 'Cem'])
    await service.createNewUser(person(name, { FirebaseId: name, Active: true }))
  const ben = await service.getUser(2)
  await service.activateUser(ben)
  expect((await rowsOf(...USERS)).map(({ Active }) => Active)).toEqual([false, true, false])

  ben.setStickers(7)
  ben.setNextAppReviewRequestStage(2)
  await service.updateUser(ben)
  ben.setStickers(undefined as never)
  ben.setName('Benno')
  await service.updateUser(ben)
  const changed = { Name: 'Benno', Stickers: 7, NextAppReviewRequestStage: 0, Active: true }
  expect((await rowsOf(...USERS))[1]).toMatchObject(changed)
  // Each change begins with what the one before has left.
  await Promise.all([
    service.changeUser(2, (user) => user.setNextAppReviewRequestStage(2)),
    service.changeUser(2, (user) => user.setGender('m')),
  ])
  expect((await rowsOf(...USERS))[1]).toMatchObject({ ...changed, NextAppReviewRequestStage: 2, Gender: 'm' })
  await expect(service.changeUser(9, () => {})).rejects.toMatchObject({ code: 2200 })
  expect((await service.getUserByFirebaseId('Cem'))?.getId()).toBe(3)
  expect(await service.getUserByFirebaseId('Dora')).toBeNull()
})

test('addUserLanguage adds a course once, and begins it with eleven days of sessions', async () => {
  const user = makeUser(1)
  await Promise.all([1, 2].map(() => service.addUserLanguage(user, 'English', 'Basic')))
  await service.addUserLanguage(user, 'Deutsch', 'Basic')
  expect(await rowsOf('DBUser1', 'UserLanguages')).toMatchObject([
    { Language: 'English', SessionCount: 0, NewSetsCount: 0 },
    { Language: 'Deutsch' },
  ])
  await service.deleteUserLanguage(1, 'English', 'Basic')
  await service.addUserLanguage(user, 'English', 'Basic')
  const days = await service.getSessions(1, 'English', 'Basic')
  expect(new Set(days.map((day) => day.getDate())).size).toBe(11)
  expect(days).toHaveLength(11)
})

test('saveUserLanguages replaces all courses or none, and drops duplicates', async () => {
  const user = makeUser(1)
  const courses = ['A', 'B', 'A', 'C', 'A'].map((title, index) =>
    UserLanguageModel.createFromParams(index + 1, 'English', title, index, 0),
  )
  await service.saveUserLanguages(1, courses)
  const titles = async () => (await service.getUserLanguages(user)).map((course) => course.getTitle())
  expect(await titles()).toEqual(['A', 'B', 'C'])
  expect(await rowsOf('DBUser1', 'UserLanguages')).toHaveLength(3)
  setFull(true)
  await expect(service.saveUserLanguages(1, [])).rejects.toMatchObject({ code: 2000 })
  expect(await titles()).toEqual(['A', 'B', 'C'])
})

test('a deleted user leaves nothing behind', async () => {
  const user = await service.createNewUser(person('Ann', { FirebaseId: 'gone', Mail: 'a@b.c', Password: 'secret' }))
  await service.addUserLanguage(user, 'English', 'Top 500')
  await storeProgress(1, 'EnglishTop500', [[3, 1]])
  await storeProgress(1, 'EnglishGivenUp', [[3, 1]])
  await storeProgress(12, 'EnglishTop500', [[3, 1]])
  await service.createWordsTable('Deutsch', '__gone__Personal')
  // By it, a later login would miss the words that were imported before.
  entries.set('lastDictUpdate.goneDeutsch__gone__Personal', '1')
  await service.getUnsynchedEvents(user)
  await service.getEventsToDelete(user)
  // As after a round on a full device.
  entries.set('waitingRounds1', '[]')
  await service.deleteUser(1)
  // Another window may still train.
  const word = WordModel.createFromObject({ ID: 1, Package: 1 }, 'en')
  await expect(service.setWordProgress(1, 'English', 'Top 500', word, true, false)).rejects.toMatchObject({
    code: 2200,
  })
  const round = { language: 'English', title: 'Top 500', points: 1, seconds: 1, hasStartedNewWords: false }
  await expect(service.finishRound(user, round)).rejects.toBeDefined()
  expect([...entries.keys()]).toEqual(['DBTindrelV2', 'DBUser12', 'DBUser12EnglishTop500'])
  expect(await credentials.getCredentials('gone')).toBeNull()
  expect(await service.getProgress(1, 'English', 'Top 500')).toEqual([])
  await expect(service.deleteUser(1)).rejects.toMatchObject({ code: 2200 })
})

test('a user whom another window has deleted can’t be updated or activated', async () => {
  const [ann, ben] = [await service.createNewUser(person('Ann')), await service.createNewUser(person('Ben'))]
  await service.activateUser(ann)
  await service.deleteUser(ben.getId())
  await expect(service.updateUser(ben)).rejects.toMatchObject({ code: 2200 })
  await expect(service.activateUser(ben)).rejects.toMatchObject({ code: 2200 })
  expect((await service.getActiveUser()).getName()).toBe('Ann')
})

test('a new user never gets an id whose progress is still stored, even if the list of users is damaged', async () => {
  await storeProgress(7, 'EnglishBasic', [[3, 1]])
  entries.set('DBTindrelV2', '{broken')
  expect(await service.getUserByFirebaseId('f1')).toBeNull()
  expect((await service.createNewUser(person('Ann'))).getId()).toBe(8)
})

test('createNewUser begins with the given id on a device without users, and counts up from it', async () => {
  const created = [await service.createNewUser(person('Ben'), 2), await service.createNewUser(person('Cem'))]
  expect(created.map((user) => user.getId())).toEqual([2, 3])
})

test('an interrupted deletion of a user can be finished', async () => {
  const user = await service.createNewUser(person('Ann'))
  await service.addUserLanguage(user, 'English', 'Basic')
  jest.spyOn(device, 'removeItem').mockRejectedValueOnce(new Error('the app has ended'))
  await expect(service.deleteUser(user.getId())).rejects.toThrow()
  await service.deleteUser(user.getId())
  expect([...entries.keys()]).toEqual(['DBTindrelV2'])
  expect(await service.getUsers()).toEqual([])
})

test('an event that two windows store at the same moment is in the feed once', async () => {
  const user = makeUser(1)
  const event = EventModel.createFromObject({ EventId: 3, PairKey: 'pair', Timestamp: 5, EventOptions: [] })
  const { replaceItem } = device
  let stored = ''
  jest.spyOn(device, 'replaceItem').mockImplementation((key, value, since) => {
    // The other window is faster, with the same news.
    if (key.startsWith('DBEvents') && !stored) {
      stored = value
      device.writeElsewhere(key, value)
    }
    return replaceItem(key, value, since)
  })
  await service.updateOrAddEventByPairKey(user, event)
  expect(stored).not.toBe('')
  expect(await service.getEvents(user)).toHaveLength(1)
})

import type { UserModel } from '#/core/records/UserModel'
import type { WordModel } from '#/core/records/WordModel'
import { path } from './path'
import { silentLogger, testCloud } from './testing/testCloud'

jest.mock('#/platform/credentials')
jest.mock('#/platform/notifications', () => ({ getPushToken: async () => 'token of this device' }))

const cloud = testCloud()

async function load() {
  const device = await cloud.device()
  const { LocalDatabaseService } = await import('#/storage/LocalDatabaseService')
  const local = new LocalDatabaseService(silentLogger())
  return {
    ...device,
    LocalDatabaseService,
    local,
    serviceOf: (user: UserModel) => new device.FirebaseDatabaseService(user, silentLogger()),
    /** One right answer, as at the end of a training with one word. */
    async train(user: UserModel, wordId: number, title = 'B1') {
      const word = { getId: () => wordId, getWordPackage: () => 1 } as WordModel
      await local.setWordProgress(user.getId(), 'English', title, word, true, false)
      await local.addScore(user, 1, 0)
      await local.addSession(user.getId())
      await local.setSessionProgress(user.getId(), 'English', title, true)
    },
  }
}
type Device = Awaited<ReturnType<typeof load>>

/** A user with an account and two courses, as onboarding leaves it. */
async function onboard({ UserModel, local, serviceOf }: Device, mail: string) {
  const user = new UserModel()
  user.setMail(mail)
  user.setPassword('generated')
  user.setFirebaseId((await serviceOf(user).registerWithMail(mail, 'generated')).uid)
  const stored = await local.createNewUser(user)
  await local.createUserTablesWithoutUserLanguage(stored)
  for (const title of ['B1', 'Travel']) await local.addUserLanguage(stored, 'English', title)
  await serviceOf(stored).saveUserInitial(stored)
  // With the credentials, which storing takes out of the record.
  return local.getUser(stored.getId())
}

async function signInOnNewDevice(mail: string, password: string) {
  await cloud.newDevice()
  const device = await load()
  const user = new device.UserModel()
  user.setMail(mail)
  user.setPassword(password)
  const { uid } = await device.serviceOf(user).signInWithMail(mail, password)
  return { ...device, user: await device.serviceOf(user).getUserComplete(uid) }
}

const phases = async ({ local }: Device, user: UserModel, title = 'B1') =>
  (await local.getProgress(user.getId(), 'English', title)).map((word) => [word.getWordId(), word.getPhase()])

it('an upgraded account brings everything to a second device', async () => {
  const first = await load()
  const user = await onboard(first, 'generated-1@example.com')
  const service = first.serviceOf(user)
  const account = await service.getCurrentUser()
  await service.registerWithMail('zoe@example.com', 'chosen one', account, user)
  await first.train(user, 7)
  await first.train(user, 7)
  await first.train(user, 9, 'Travel')
  // The courses that were trained go up with the totals.
  await service.saveStatistics(user)

  const second = await signInOnNewDevice('zoe@example.com', 'chosen one')
  expect(second.user.getFirebaseId()).toBe(user.getFirebaseId())
  expect((await second.local.getUserLanguages(second.user)).map((course) => course.getTitle())).toEqual([
    'B1',
    'Travel',
  ])
  expect(await phases(second, second.user)).toEqual([[7, 3]])
  expect(await phases(second, second.user, 'Travel')).toEqual([[9, 2]])
  expect((await second.local.getSessions(second.user.getId(), 'English', 'B1')).length).toBeGreaterThan(1)
  expect((await second.local.getStatistics(second.user.getId())).getScore()).toBe(3)
  await expect(second.serviceOf(user).signInWithMail('generated-1@example.com', 'generated')).rejects.toMatchObject({
    code: 'auth/user-not-found',
  })
})

it('training without a connection survives the uploads and restores that follow', async () => {
  const first = await load()
  const user = await onboard(first, 'offline@example.com')
  const service = first.serviceOf(user)
  await first.train(user, 7)
  await service.saveStatistics(user)

  // Another device is ahead in one word, this one in the other.
  const { database } = first
  await first.train(user, 7)
  await first.train(user, 8)
  await first.local.addUserLanguage(user, 'English', 'New')
  await first.train(user, 1, 'New')
  const copy = path('users', user.getFirebaseId(), 'wordsProgress', 'English', 'B1')
  const row = { ID: 1, DueDate: 1, Package: 1 }
  await database.write(copy, [
    { ...row, WordID: 7, Phase: 6 },
    { ...row, ID: 2, WordID: 9, Phase: 2 },
  ])
  await database.write(path('users', user.getFirebaseId(), 'statistics', 'Score'), 100)
  expect(await service.saveStatistics(user)).toBe(false)
  expect((await phases(first, user)).sort()).toEqual([
    [7, 6],
    [8, 2],
    [9, 2],
  ])

  const titles = (await first.local.getUserLanguages(user)).map((course) => course.getTitle())
  expect(titles).toEqual(['B1', 'Travel', 'New'])

  // Meanwhile the course waits, and goes up with the next totals.
  await first.train(user, 5, 'Travel')
  await first.local.addScore(user, 100, 0)
  expect(await service.saveStatistics(user)).toBe(true)
  expect(await database.read<object[]>(copy)).toHaveLength(3)
})

it('only what is missing on the cloud is uploaded whole', async () => {
  const device = await load()
  const { database } = device
  const user = await onboard(device, 'branches@example.com')
  const service = device.serviceOf(user)
  const tree = path('users', user.getFirebaseId())
  await database.update(tree, { 'user/QuorvoLeague': 'new league' })
  cloud.write(`${tree}/clubs`, { club: { Name: 'Club' } })

  // A device that can't be read, and a cloud that can't be reached, cost nothing that is there.
  const before = await database.read(tree)
  const unreadable = jest.spyOn(device.LocalDatabaseService.prototype, 'getProgress').mockResolvedValue([])
  await service.saveWordsProgress(user, 'English', 'B1')
  const unreachable = jest
    .spyOn(service.firebaseConnector, 'getUserDetails')
    .mockRejectedValueOnce(new Error('offline'))
  await expect(service.updateUser(user)).rejects.toThrow('offline')
  unreadable.mockRestore()
  unreachable.mockRestore()
  expect(await database.read(tree)).toEqual(before)

  user.setName('Zoë')
  await service.updateUser(user)
  const changed = await database.read<{ user: object; clubs: object }>(tree)
  expect(changed?.user).toMatchObject({ Name: 'Zoë', QuorvoLeague: 'new league' })
  expect(changed?.user).not.toHaveProperty('Password')
  expect(changed?.clubs).toBeTruthy()

  await database.remove(tree)
  await service.updateUser(user)
  expect(await database.read(tree)).toMatchObject({ userLanguages: [{ Title: 'B1' }, { Title: 'Travel' }] })

  // Only the profile has gone: what the device has nothing of stays.
  const others = { statistics: { Score: 50 }, wordsProgress: { English: { B1: [{ WordID: 1 }] } } }
  await database.update(tree, { ...others, user: { Online: 2 } })
  await service.updateUser(user)
  expect(await database.read(tree)).toMatchObject({ ...others, user: { Name: 'Zoë' } })
})

it('a score counts in the league to which the user was moved', async () => {
  const device = await load()
  const user = await onboard(device, 'league@example.com')
  user.setQuorvoLeague('former')
  await device.database.write(path('users', user.getFirebaseId(), 'user', 'QuorvoLeague'), 'present')
  await device.train(user, 7)
  await device.serviceOf(user).saveStatistics(user)
  const members = await device.database.read(path('quorvoLeagues', 'present', 'members'))
  expect(members).toEqual({ [user.getFirebaseId()]: { score: 1 } })
  expect((await device.local.getUser(user.getId())).getQuorvoLeague()).toBe('present')
})

it('progress in a subtopic waits until the cloud takes it, and outlasts a restore', async () => {
  const device = await load()
  const user = await onboard(device, 'subtopics@example.com')
  const service = device.serviceOf(user)
  const [id, uid] = [user.getId(), user.getFirebaseId()]
  const stored = path('users', uid, 'subtopicProgress')
  await device.database.write(stored, { known: 1 })
  const refusal = jest
    .spyOn(service.firebaseConnector, 'setSubtopicProgress')
    .mockRejectedValueOnce(new Error('refused'))
  await expect(service.setSubtopicProgress(id, uid, 'opened', 1)).rejects.toThrow('refused')
  refusal.mockRestore()

  await service.getUserComplete(uid)
  const { AsyncStorageService } = await import('#/storage/AsyncStorageService')
  const values = new AsyncStorageService()
  const progress = () =>
    Promise.all(['known', 'opened'].map((subtopic) => values.getUserSubtopicProgress(id, subtopic)))
  expect(await progress()).toEqual([1, 1])
  await service.syncSubtopicProgress(id, uid)
  expect(await device.database.read(stored)).toEqual({ known: 1, opened: 1 })
  expect(await values.getUserSubtopicProgressToSync(id)).toEqual({})
})

it('who is deleted from the device while the cloud answers stays deleted', async () => {
  const device = await load()
  const user = await onboard(device, 'deleted@example.com')
  const answer = device.serviceOf(user).getUserComplete(user.getFirebaseId())
  await device.local.deleteUser(user.getId())
  await expect(answer).rejects.toThrow('deleted')
  expect(await device.local.getUserByFirebaseId(user.getFirebaseId())).toBeNull()
})

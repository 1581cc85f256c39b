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
      const round = { language: 'English', title, points: 1, seconds: 60, hasStartedNewWords: true }
      await local.finishRound(user, round)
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

it('logging in on a second device brings the courses, progress and score of a newly registered account', async () => {
  const first = await load()
  const user = await onboard(first, 'generated-1@example.com')
  const service = first.serviceOf(user)
  const account = await service.getCurrentUser()
  await service.registerWithMail('zoe@example.com', 'chosen one', account, user)
  await first.train(user, 7)
  await first.train(user, 7)
  await first.train(user, 9, 'Travel')
  await service.syncUser(user)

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

it('syncUser merges progress from another device without losing the device’s own', async () => {
  const first = await load()
  const user = await onboard(first, 'offline@example.com')
  const service = first.serviceOf(user)
  await first.train(user, 7)
  await service.syncUser(user)

  // Another device is ahead in one word, this one in the others.
  const { database } = first
  await first.train(user, 7)
  await first.train(user, 8)
  await first.local.addUserLanguage(user, 'English', 'New')
  await first.train(user, 1, 'New')
  const record = (...place: string[]) => path('users', user.getFirebaseId(), ...place)
  const row = { ID: 1, DueDate: 1, Package: 1 }
  await database.write(record('wordsProgress', 'English', 'B1'), [
    { ...row, WordID: 7, Phase: 6 },
    { ...row, ID: 2, WordID: 9, Phase: 2 },
  ])
  await database.write(record('statistics', 'Score'), 100)
  const onDownloaded = jest.fn()
  await service.syncUser(user, onDownloaded)
  expect(onDownloaded).toHaveBeenCalledWith(true)
  const all = [
    [7, 6],
    [8, 2],
    [9, 2],
  ]
  expect((await phases(first, user)).sort()).toEqual(all)
  expect((await first.local.getStatistics(user.getId())).getScore()).toBe(103)

  const stored = await database.read<{ userLanguages: object[]; statistics: object; wordsProgress: object }>(record())
  expect(stored).toMatchObject({
    statistics: { Score: 103, SessionsCount: 4 },
    userLanguages: [{ Title: 'B1', SessionCount: 3 }, { Title: 'Travel' }, { Title: 'New', SessionCount: 1 }],
    wordsProgress: { English: { B1: { length: 3 }, New: [{ WordID: 1, Phase: 2 }] } },
  })
})

it('syncUser keeps fields of words, goals and the profile that only a newer version of the app knows', async () => {
  const device = await load()
  const user = await onboard(device, 'newer@example.com')
  const id = user.getFirebaseId()
  const at = (place: string) => `users/${id}/${place}`
  await device.train(user, 7)
  await device.train(user, 8)
  await device.serviceOf(user).syncUser(user)
  const words = at('wordsProgress/English/B1')
  for (const Ease of [1, 2]) {
    // On another device.
    cloud.write(`${words}/0/Ease`, Ease)
    cloud.write(at('user/MilestonesReached'), [{ id: 5, executed: true, Ease }])
    cloud.write(`publicInformation/${id}/Ease`, Ease)
    cloud.write(at('lastUpload'), Number(cloud.read(at('lastUpload'))) + 1)
    await device.serviceOf(user).syncUser(user)

    await device.train(user, 7)
    await device.local.changeUser(user.getId(), (changed) => {
      changed.setName(`Ann ${Ease}`)
      changed.setMilestonesReached([...(changed.getMilestonesReached() ?? []), { id: 5 + Ease, executed: false }])
    })
    await device.serviceOf(user).syncUser(user)
    expect(cloud.read(`${words}/0`)).toEqual({
      ...{ ID: expect.any(Number), WordID: 7, Phase: 2 + Ease, DueDate: expect.any(Number), Package: 1 },
      ...{ Deactivated: false, Ease },
    })
    const goals = Object.values(cloud.read(at('user/MilestonesReached')) as object)
    expect([goals[0], goals.at(-1)]).toEqual([
      { id: 5, executed: true, Ease },
      { id: 5 + Ease, executed: false },
    ])
    expect(cloud.read(`publicInformation/${id}`)).toMatchObject({ name: `Ann ${Ease}`, Ease })
  }
})

it('updateUser uploads whole only those parts of the record that the cloud lacks', async () => {
  const device = await load()
  const { database } = device
  const user = await onboard(device, 'branches@example.com')
  const service = device.serviceOf(user)
  const tree = path('users', user.getFirebaseId())
  await database.update(tree, { 'user/QuorvoLeague': 'new league' })
  cloud.write(`${tree}/clubs`, { club: { Name: 'Club' } })

  // A cloud that can't be reached costs nothing that is there.
  const before = await database.read(tree)
  const unreachable = jest
    .spyOn(service.firebaseConnector, 'getUserDetails')
    .mockRejectedValueOnce(new Error('offline'))
  await expect(service.updateUser(user)).rejects.toThrow('offline')
  unreachable.mockRestore()
  expect(await database.read(tree)).toEqual(before)

  user.setName('Zoë')
  await device.local.updateUser(user)
  await service.updateUser(user)
  const changed = await database.read<{ user: object; clubs: object }>(tree)
  expect(changed?.user).toMatchObject({ Name: 'Zoë', QuorvoLeague: 'new league' })
  expect(changed?.user).not.toHaveProperty('Password')
  expect(changed?.clubs).toBeTruthy()

  // Another device has brought a league and the result of a lesson.
  await database.update(tree, { userLeagues: [{ LeagueId: 'own', Score: 7 }], subtopicProgress: { quiz: 3 } })
  await database.write(path('users', user.getFirebaseId(), 'lastUpload'), Date.now())
  await service.syncUser(user)
  await database.remove(tree)
  await service.updateUser(user)
  expect(await database.read(tree)).toMatchObject({
    userLanguages: [{ Title: 'B1' }, { Title: 'Travel' }],
    userLeagues: [{ LeagueId: 'own', Score: 7 }],
    subtopicProgress: { quiz: 3 },
  })

  // Only the profile has gone: what the device has nothing of stays.
  const others = { statistics: { Score: 50 }, wordsProgress: { English: { B1: [{ WordID: 1 }] } } }
  await database.update(tree, { ...others, user: { Online: 2 } })
  await service.updateUser(user)
  expect(await database.read(tree)).toMatchObject({ ...others, user: { Name: 'Zoë' } })
})

it('syncUser merges the results of lessons, and the better one counts', async () => {
  const device = await load()
  const user = await onboard(device, 'subtopics@example.com')
  const service = device.serviceOf(user)
  const [id, uid] = [user.getId(), user.getFirebaseId()]
  const stored = path('users', uid, 'subtopicProgress')
  await device.database.write(stored, { known: 1, better: 8 })
  const { AsyncStorageService } = await import('#/storage/AsyncStorageService')
  const values = new AsyncStorageService()
  await device.local.noteOpenedLesson(user, 'opened')
  await device.local.finishLesson(user, 'better', 5)
  await values.setUserSubtopicProgress(id, 'quiz', 3)

  await service.syncUser(user)
  expect(Object.fromEntries(await device.local.getLessonResults(id))).toEqual({
    known: 1,
    opened: 1,
    better: 8,
    quiz: 3,
  })
  expect(await device.database.read(stored)).toEqual({ known: 1, opened: 1, better: 8 })
})

it('syncUser sends nothing for a deleted account, but makes up for a first upload that never happened', async () => {
  const device = await load()
  const user = await onboard(device, 'left@example.com')
  const service = device.serviceOf(user)
  const tree = path('users', user.getFirebaseId())
  await device.database.write(tree, { user: { Online: 2 } })
  await device.train(user, 7)
  const mark = `deletedUsers/${user.getFirebaseId()}`
  cloud.write(mark, 1)
  await service.syncUser(user)
  // Nobody can tell, as after the end of the sign-in.
  cloud.write(mark, null)
  jest.spyOn(service.firebaseConnector, 'isDeleted').mockResolvedValueOnce(undefined)
  await service.syncUser(user)
  expect(await device.database.read(tree)).toEqual({ user: { Online: 2 } })

  const newcomer = new device.UserModel()
  newcomer.setMail('new@example.com')
  newcomer.setPassword('generated')
  newcomer.setFirebaseId((await device.serviceOf(newcomer).registerWithMail('new@example.com', 'generated')).uid)
  const stored = await device.local.createNewUser(newcomer)
  await device.local.createUserTablesWithoutUserLanguage(stored)
  await device.local.addUserLanguage(stored, 'English', 'B1')
  await device.serviceOf(stored).syncUser(stored)
  expect(await device.database.read(path('users', stored.getFirebaseId(), 'userLanguages'))).toMatchObject([
    { Title: 'B1' },
  ])
})

it('a user who is deleted from the device during a download isn’t stored again', async () => {
  const device = await load()
  const user = await onboard(device, 'deleted@example.com')
  const answer = device.serviceOf(user).getUserComplete(user.getFirebaseId())
  await device.local.deleteUser(user.getId())
  await expect(answer).rejects.toThrow('deleted')
  expect(await device.local.getUserByFirebaseId(user.getFirebaseId())).toBeNull()
})

it('a login or first upload neither undoes nor counts twice what another window uploads meanwhile', async () => {
  const device = await load()
  const user = await onboard(device, 'windows@example.com')
  const [service, id] = [device.serviceOf(user), user.getFirebaseId()]
  const points = async () => [
    (await device.local.getStatistics(user.getId())).getScore(),
    (cloud.read(`users/${id}/statistics`) as { Score: number }).Score,
  ]
  const { firebaseConnector } = service
  const { getUserComplete, saveUserInitial } = firebaseConnector
  await device.train(user, 7)
  jest.spyOn(firebaseConnector, 'getUserComplete').mockImplementationOnce(async (...values) => {
    const record = await getUserComplete.apply(firebaseConnector, values)
    await device.serviceOf(user).syncUser(user)
    return record
  })
  await service.getUserComplete(id)
  await service.syncUser(user)
  expect(await points()).toEqual([1, 1])

  cloud.write(`users/${id}`, null)
  await device.local.beginAccount(user.getId(), id)
  await device.local.changeUser(user.getId(), (newest) => newest.setName('Zoë'))
  jest.spyOn(firebaseConnector, 'saveUserInitial').mockImplementationOnce(async (...values) => {
    await device.train(user, 7)
    await device.serviceOf(user).sendWholeUser(user.getId())
    return saveUserInitial.apply(firebaseConnector, values)
  })
  await service.syncUser(user)
  expect(await points()).toEqual([2, 2])
  expect(cloud.read(`users/${id}/user`)).toMatchObject({ Name: 'Zoë' })
})

it('an upload whose answer was lost counts once, even after the cloud has lost earlier uploads', async () => {
  const device = await load()
  const user = await onboard(device, 'answer@example.com')
  const [service, tree] = [device.serviceOf(user), `users/${user.getFirebaseId()}`]
  const copy = cloud.read(tree)
  for (const word of [7, 8]) {
    await device.train(user, word)
    await service.syncUser(user)
  }
  cloud.write(tree, copy)
  jest.spyOn(device.LocalDatabaseService.prototype, 'endUpload').mockResolvedValueOnce()
  await service.syncUser(user)
  // Another device earns five points: the latest upload has the same number again as before the loss.
  cloud.write(`${tree}/statistics/Score`, 7)
  cloud.write(`${tree}/uploads/other`, '1-key')
  cloud.write(`${tree}/lastUpload`, 3)
  await service.syncUser(user)
  await device.train(user, 9)
  await service.syncUser(user)
  expect(cloud.read(`${tree}/statistics`)).toMatchObject({ Score: 8, SessionsCount: 3 })
})

it('a score that the cloud has lost is restored once, even when two devices send it', async () => {
  const device = await load()
  const user = await onboard(device, 'sunk@example.com')
  const [service, tree] = [device.serviceOf(user), `users/${user.getFirebaseId()}`]
  for (const word of [7, 8, 9]) await device.train(user, word)
  await service.syncUser(user)
  cloud.write(`${tree}/statistics/Score`, 1)
  const upload = jest.spyOn(device.LocalDatabaseService.prototype, 'beginUpload')
  upload.mockImplementationOnce(async () => {
    // The other device is faster.
    cloud.write(`${tree}/statistics/Score`, 3)
    cloud.write(`${tree}/uploads/other`, '1-key')
    cloud.write(`${tree}/lastUpload`, 3)
    return null
  })
  for (let times = 0; times < 2; times++) await service.syncUser(user)
  expect(cloud.read(`${tree}/statistics`)).toMatchObject({ Score: 3, SessionsCount: 3 })
})

it('data downloaded from a cloud that was restored from a backup doesn’t count as the device’s own change', async () => {
  const device = await load()
  const user = await onboard(device, 'taken@example.com')
  const [service, tree] = [device.serviceOf(user), `users/${user.getFirebaseId()}`]
  const copy = cloud.read(tree)
  await device.train(user, 7)
  await service.syncUser(user)
  const { statistics, uploads } = cloud.read(tree) as { statistics: object; uploads: object }
  cloud.write(tree, copy)
  cloud.write(`${tree}/clubs`, { club: { Name: 'Club', Score: 40 } })
  cloud.write(`${tree}/user/Name`, 'Zoe')
  jest.spyOn(device.LocalDatabaseService.prototype, 'beginUpload').mockRejectedValueOnce(new Error('no room'))
  await expect(service.syncUser(user)).rejects.toThrow('no room')
  // Another device brings back what the cloud has lost.
  cloud.write(`${tree}/user/Name`, 'Zoë')
  cloud.write(`${tree}/statistics`, statistics)
  cloud.write(`${tree}/uploads`, { ...uploads, other: '1-key' })
  cloud.write(`${tree}/lastUpload`, 2)
  await service.syncUser(user)
  expect(cloud.read(tree)).toMatchObject({ clubs: { club: { Score: 40 } }, statistics, user: { Name: 'Zoë' } })

  cloud.write(tree, copy)
  cloud.write(`${tree}/user/Locale`, 'pt')
  cloud.write(`${tree}/uploads/other`, '2-key')
  await service.syncUser(user)
  // Once more: now the cloud has lost that language, too.
  cloud.write(tree, copy)
  await service.syncUser(user)
  expect(cloud.read(tree)).toMatchObject({ statistics, user: { Locale: 'pt' } })
})

it('damaged values in the cloud’s record cost neither the points of the device nor its next uploads', async () => {
  const device = await load()
  const user = await onboard(device, 'damaged@example.com')
  const service = device.serviceOf(user)
  await device.train(user, 7)
  await service.syncUser(user)
  const place = `users/${user.getFirebaseId()}`
  const damages = {
    'statistics/Score': 'many',
    'userLanguages/5': { SessionCount: 3 },
    'userLeagues/1': { Score: 3 },
    'wordsProgress/English/B1/4': { Phase: 3 },
    lastUpload: 99,
  }
  for (const [name, value] of Object.entries(damages)) cloud.write(`${place}/${name}`, value)

  await service.syncUser(user)
  await device.train(user, 7)
  await service.syncUser(user)
  expect((await device.local.getStatistics(user.getId())).getScore()).toBe(2)
  expect(cloud.read(`${place}/statistics`)).toMatchObject({ Score: 2, SessionsCount: 2 })
  expect(cloud.read(`publicInformation/${user.getFirebaseId()}`)).toMatchObject({ score: 2 })
  expect((await device.local.getUserLanguages(user)).map((course) => course.getTitle())).toEqual(['B1', 'Travel'])
  expect(await phases(device, user)).toEqual([[7, 3]])
})

it('only changed words are uploaded, but the whole list when the cloud’s list differs', async () => {
  const device = await load()
  const user = await onboard(device, 'alone@example.com')
  for (let id = 1; id <= 30; id++) await device.train(user, id)
  await device.serviceOf(user).syncUser(user)
  const list = `users/${user.getFirebaseId()}/wordsProgress/English/B1`
  const leavesOthersAlone = async (...ids: number[]) => {
    cloud.write(`${list}/1/Untouched`, true)
    for (const id of ids) await device.train(user, id)
    await device.serviceOf(user).syncUser(user)
    const rows = Object.values(cloud.read(list) as { WordID: number; Phase: number; Untouched?: true }[])
    expect(rows.map(({ WordID, Phase }) => [WordID, Phase])).toEqual(await phases(device, user))
    return Boolean(rows[1].Untouched)
  }
  expect(await leavesOthersAlone(5, 31)).toBe(true)
  await device.local.forgetRemovedWords(user.getId(), 'EnglishB1', [3], [])
  expect(await leavesOthersAlone(1)).toBe(false)

  const [first, second, ...others] = Object.values(cloud.read(list) as object)
  const [swapped, short, withHoles] = [[second, first, ...others], [first, second], { 0: first, 40: second }]
  for (const other of [swapped, short, withHoles, null]) {
    cloud.write(list, other)
    expect(await leavesOthersAlone(1)).toBe(false)
  }
})

it('a course update that moves words to another package doesn’t undo another device’s reset of a word', async () => {
  const device = await load()
  const user = await onboard(device, 'moved@example.com')
  for (const id of [7, 7, 8]) await device.train(user, id)
  await device.serviceOf(user).syncUser(user)
  const place = `users/${user.getFirebaseId()}`
  cloud.write(`${place}/wordsProgress/English/B1/0/Phase`, 1)
  cloud.write(`${place}/uploads/other`, '1-key')
  cloud.write(`${place}/lastUpload`, (cloud.read(`${place}/lastUpload`) as number) + 1)

  await device.local.updateWords('English', 'B1', [{ ID: 7, Package: 2 }, { ID: 8, Package: 2 }, { ID: 9 }])
  await device.local.removeWordsAndProgresses('English', 'B1', [9], user.getId())
  await device.serviceOf(user).syncUser(user)
  expect(cloud.read(`${place}/wordsProgress/English/B1`)).toMatchObject({
    0: { Phase: 1, Package: 2 },
    1: { Phase: 2, Package: 2 },
  })
})

it('a deleted course that is added again uploads all its progress, even if the cloud was restored from a backup', async () => {
  const device = await load()
  const user = await onboard(device, 'given-up@example.com')
  const [service, tree] = [device.serviceOf(user), `users/${user.getFirebaseId()}`]
  const learnElsewhere = async (Phase: number) => {
    const words = Array.from({ length: 10 }, (_, WordID) => ({ WordID, Phase, DueDate: Phase, Package: 1 }))
    cloud.write(`${tree}/wordsProgress/English/Travel`, words)
    cloud.write(`${tree}/uploads/other`, `${Phase}-key`)
    cloud.write(`${tree}/lastUpload`, (cloud.read(`${tree}/lastUpload`) as number) + 1)
    await service.syncUser(user)
  }
  await learnElsewhere(2)
  const copy = cloud.read(tree)
  await learnElsewhere(5)
  await device.local.deleteUserLanguage(user.getId(), 'English', 'Travel')
  await service.syncUser(user)
  cloud.write(tree, copy)
  await service.syncUser(user)
  await device.local.addUserLanguage(user, 'English', 'Travel')
  await device.train(user, 4, 'Travel')
  await service.syncUser(user)
  const rows = Object.values(cloud.read(`${tree}/wordsProgress/English/Travel`) as { Phase: number }[])
  expect(rows.map(({ Phase }) => Phase)).toEqual([5, 5, 5, 5, 6, 5, 5, 5, 5, 5])
})

it.each([
  ['a sync', false],
  ['a login', true],
])(
  'adding a course deleted weeks ago uploads its words that came by %s, if the cloud has lost them',
  async (_, isLogin) => {
    const mail = `weeks-ago-${isLogin}@example.com`
    let device = await load()
    let user = await onboard(device, mail)
    const tree = `users/${user.getFirebaseId()}`
    const copy = cloud.read(tree) as { lastUpload: number }
    // Another device has learnt the course. Its days are gone.
    const words = [1, 2, 3].map((WordID) => ({ WordID, Phase: 5, DueDate: 1, Package: 1 }))
    cloud.write(`${tree}/wordsProgress/English/Work`, words)
    cloud.write(`${tree}/uploads/other`, '1-key')
    cloud.write(`${tree}/lastUpload`, copy.lastUpload + 1)
    await device.serviceOf(user).syncUser(user)
    if (isLogin) ({ user, ...device } = await signInOnNewDevice(mail, 'generated'))

    cloud.write(tree, copy)
    await device.serviceOf(user).syncUser(user)
    await device.local.addUserLanguage(user, 'English', 'Work')
    await device.serviceOf(user).syncUser(user)
    expect(cloud.read(`${tree}/wordsProgress/English/Work`)).toMatchObject({ ...words })
  },
)

it('words that another window downloads while an upload is prepared stay in the cloud', async () => {
  const device = await load()
  const user = await onboard(device, 'twoWindows@example.com')
  const place = `users/${user.getFirebaseId()}`
  await device.train(user, 7)
  await device.serviceOf(user).syncUser(user)
  await device.train(user, 7)
  const { databaseConnector } = device.local
  const { openDatabase } = databaseConnector
  const spy = jest.spyOn(Object.getPrototypeOf(databaseConnector), 'openDatabase').mockImplementation(async (name) => {
    const store = await openDatabase.call(databaseConnector, name as string)
    if (!`${name}`.endsWith('EnglishB1')) return store
    spy.mockRestore()
    const { lastUpload } = cloud.read(place) as { lastUpload: number }
    cloud.write(`${place}/wordsProgress/English/B1/1`, { WordID: 9, Phase: 5, DueDate: 1, Package: 1 })
    cloud.write(`${place}/uploads/other`, '1-key')
    cloud.write(`${place}/lastUpload`, lastUpload + 1)
    await device.local.mergeRecord(user, cloud.read(place) as never)
    return store
  })
  await device.serviceOf(user).syncUser(user)
  expect(cloud.read(`${place}/wordsProgress/English/B1`)).toMatchObject({ 0: { Phase: 3 }, 1: { WordID: 9, Phase: 5 } })
})

it('progress that the device can’t read any more is restored from the cloud, without stopping the sync', async () => {
  const device = await load()
  const user = await onboard(device, 'unreadable@example.com')
  const service = device.serviceOf(user)
  await device.train(user, 7)
  await service.syncUser(user)
  const { writeText } = await import('#/storage/entries')
  await writeText(`DBUser${user.getId()}EnglishB1`, '{')
  await device.train(user, 9, 'Travel')
  await service.syncUser(user)
  expect(await phases(device, user)).toEqual([[7, 2]])
  expect(cloud.read(`users/${user.getFirebaseId()}/statistics`)).toMatchObject({ Score: 2 })
})

it('syncUser exchanges feed events with the user’s other devices, and downloads their push tokens', async () => {
  const device = await load()
  const user = await onboard(device, 'feed@example.com')
  const service = device.serviceOf(user)
  const [place, copies] = [`users/${user.getFirebaseId()}`, `events/${user.getFirebaseId()}`]
  await service.syncUser(user)
  const before = Number(cloud.read(`${place}/lastUpload`))
  const { EventModel, makeEvent } = await import('#/core/records/EventModel')
  const { TICKER_MESSAGE } = EventModel.EVENT_IDS
  const logger = Object.assign(silentLogger(), { logAddTickerEvent: jest.fn() })
  const local = new device.LocalDatabaseService(logger)
  await local.addEvent(user, makeEvent({ eventId: TICKER_MESSAGE, eventValues: ['from here'] }))
  const fetched = jest.spyOn(service.firebaseConnector, 'getLatestEvents')
  await service.syncUser(user)
  // Up to 200 events, of which this device has all.
  expect(fetched).not.toHaveBeenCalled()
  expect(Object.values(cloud.read(copies) as object)).toMatchObject([{ EventValues: { 0: 'from here' } }])
  // By it, the other devices know that there is news.
  expect(cloud.read(`${place}/lastUpload`)).toBe(before + 1)

  cloud.write(`${copies}/other`, { Timestamp: 5, EventId: TICKER_MESSAGE, EventValues: ['from there'] })
  cloud.write(`${place}/notificationTokens`, ['token of this device', 'token of another'])
  cloud.write(`${place}/lastUpload`, before + 2)
  const onDownloaded = jest.fn()
  await service.syncUser(user, onDownloaded)
  const { getStoredTokens } = await import('./areas/pushTokens')
  while (!(await getStoredTokens(user.getId())).includes('token of another'))
    await new Promise((resolve) => setTimeout(resolve, 20))
  expect((await local.getEvents(user)).map((event) => event.getEventValues())).toEqual([['from here'], ['from there']])
  expect(onDownloaded).toHaveBeenCalledWith(true)
})

it('a training, a lesson and a match that are uploaded at the same time count once each', async () => {
  const device = await load()
  const user = await onboard(device, 'busy@example.com')
  const service = device.serviceOf(user)
  await Promise.all([
    device.train(user, 7).then(() => service.syncUser(user)),
    device.local.noteOpenedLesson(user, 'film').then(() => service.syncUser(user)),
    device.local.finishMatch(user, 'match', 9, 120).then(() => service.syncUser(user)),
  ])
  expect(cloud.read(`users/${user.getFirebaseId()}`)).toMatchObject({
    statistics: { Score: 10, TrainingsScore: 1, MatchesScore: 9, SessionsCount: 1, MatchesPlayed: 1 },
    subtopicProgress: { film: 1 },
  })
  const onDownloaded = jest.fn()
  await service.syncUser(user, onDownloaded)
  expect(onDownloaded.mock.calls).toEqual([[false]])
})

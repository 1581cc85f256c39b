import type { UserModel } from '#/core/records/UserModel'
import { WordModel } from '#/core/records/WordModel'
import type { UserRecord } from './sync/cloudRecord'
import * as device from './testing/deviceDouble'
import { makeUser, rowsOf, service } from './testing/testService'

const record = (score: number | undefined, others: Partial<UserRecord> = {}): UserRecord => ({
  user: { FirebaseId: 'f1', Name: 'Ann', OnboardingCompleted: true, Locale: 'de' },
  statistics: score === undefined ? null : { Score: score },
  userLanguages: [null, { Language: 'English', Title: 'Basic', SessionCount: 4, NewSetsCount: 1, Hints: [] }],
  userLanguagesTopics: { English: { Basic: { 'A Home': true } } },
  userLeagues: [
    { LeagueId: 'l1', Score: 5, HasCourseRestrictions: true, Courses: [null, { Language: 'English', Title: 'Basic' }] },
  ],
  clubs: { c1: { Name: 'Club', InCL: 0, Score: 3 }, c2: null },
  wordsProgress: {
    English: { Basic: [null, { WordID: 1, Phase: 5 }, { WordID: 2, Phase: 6 }], Other: { 4: { WordID: 9, Phase: 2 } } },
  },
  sessions: { English: { Basic: [{ Date: 1, SessionCount: 2 }] } },
  sponsor: [{ SponsorID: 3 }, { SponsorID: 4 }, null],
  ...others,
})

const login = async (stored: UserRecord) => (await service.saveUserLogin(stored, 'a@b.c', 'secret')) as UserModel

test('a login on a new device stores the whole record of the cloud', async () => {
  const user = await login(record(10))
  expect([user.getId(), user.getMail()]).toEqual([1, 'a@b.c'])
  expect(await rowsOf('DBUser1EnglishBasic', 'UserProgress')).toMatchObject([{ WordID: 1 }, { WordID: 2 }])
  expect(await rowsOf('DBUser1EnglishOther', 'UserProgress')).toMatchObject([{ WordID: 9, Phase: 2 }])
  const days = await service.getSessions(1, 'English', 'Basic')
  expect(days.map((day) => [day.getDate(), day.getSessionCount()])).toEqual([[1, 2]])
  expect((await service.getUserLanguages(user)).map((course) => course.getSessionCount())).toEqual([4])
  expect(await service.getAllCourseTopics(user)).toEqual({ English: { Basic: { 'A Home': true } } })
  const [league] = await service.getUserLeagues(1)
  expect(league.getCourses().map((course) => [course.getLeagueId(), course.getTitle()])).toEqual([['l1', 'Basic']])
  expect((await service.getUserClubs(1)).map((club) => club.getClubId())).toEqual(['c1'])
  expect(await service.checkPersonalSponsor(1)).toMatchObject([{ SponsorID: 4 }])
  expect((await service.getStatistics(1)).getScore()).toBe(10)
  expect((await service.getSettings(1)).getVibration()).toBe(true)
})

test('a setting that is changed before the first download doesn’t stop the others from being downloaded', async () => {
  await service.createNewUser(makeUser(0, { FirebaseId: 'f1' }))
  await service.setSetting(1, 'SilentMode', true)
  await login(record(10, { settings: { BlankMode: true, SilentMode: false } }))
  expect((await service.getSettings(1)).getBlankMode()).toBe(true)
})

test('the `CompanyID` of an old record becomes the sponsor, until the device has chosen another one', async () => {
  const old = record(10, { sponsor: null })
  const user = await login(old)
  expect(await service.checkPersonalSponsor(1)).toEqual([])
  Object.assign(old.user, { CompanyID: 2 })
  expect(await service.mergeRecord(user, old)).toBe(true)
  expect(await service.checkPersonalSponsor(1)).toMatchObject([{ SponsorID: 100_002 }])
  expect((await service.beginUpload(user))?.data.sponsor).toBe(100_002)
  await service.setPersonalSponsor(1, 100_005)
  await service.mergeRecord(user, old)
  expect(await service.checkPersonalSponsor(1)).toMatchObject([{ SponsorID: 100_005 }])
})

test('a user who logs in twice at the same time is stored once', async () => {
  const users = await Promise.all([login(record(10)), login(record(10))])
  expect(users.map((user) => user.getId())).toEqual([1, 1])
  expect(await rowsOf('DBTindrelV2', 'User')).toHaveLength(1)
})

test.each([
  ['is ahead of the cloud', 9, 10],
  ['is behind the cloud', 20, 10],
  ['has totals that the cloud lacks', undefined, 7],
])('a login over old records keeps the higher score when the device %s', async (_, theirs, ours) => {
  const known = await service.createNewUser(makeUser(0, { FirebaseId: 'f1', Name: 'Old' }))
  const rows = { Statistics: { Score: ours }, UserLanguages: { Language: 'French', Title: 'A1' } }
  for (const [table, row] of Object.entries(rows)) {
    await service.databaseConnector.createTable('DBUser1', table, [])
    await service.databaseConnector.insertMultiple('DBUser1', table, [row])
  }
  await service.getSyncBase(known)
  await service.setPersonalSponsor(1, 100_002)

  const user = await login(record(theirs))
  expect([user.getId(), user.getName()]).toEqual([known.getId(), 'Ann'])
  expect((await service.getStatistics(1)).getScore()).toBe(Math.max(theirs ?? 0, ours))
  expect((await service.getUserLanguages(user)).map((course) => course.getTitle())).toEqual(['Basic', 'A1'])
  expect(await service.checkPersonalSponsor(1)).toMatchObject([{ SponsorID: 100_002 }])
})

test('the number of sessions isn’t doubled when the device and the cloud have each worked it out', async () => {
  await login(record(10))
  expect((await service.getStatistics(1)).getSessionsCount()).toBe(4)
  await login(record(10, { statistics: { Score: 10, SessionsCount: 4 } }))
  expect((await service.getStatistics(1)).getSessionsCount()).toBe(4)
})

test('a score that the cloud has lost stays on the device, and is uploaded again', async () => {
  const user = await login(record(10))
  await login(record(7))
  expect((await service.getStatistics(1)).getScore()).toBe(10)
  const [cloudData, data] = [7, 10].map((Score) => ({ statistics: { Score } }))
  expect(await service.beginUpload(user)).toMatchObject({ cloudData, data })
})

test('a login that can’t store everything keeps the old score, and the next login stores the rest', async () => {
  await service.createNewUser(makeUser(0, { FirebaseId: 'f1' }))
  const { replaceItem } = device
  const write = jest
    .spyOn(device, 'replaceItem')
    .mockImplementation((key, ...write) =>
      key === 'DBUser1EnglishOther' ? Promise.reject(new Error('disk full')) : replaceItem(key, ...write),
    )
  await expect(login(record(10))).rejects.toMatchObject({ code: 2000 })
  expect((await service.getStatistics(1)).getScore()).toBe(0)
  write.mockRestore()
  await login(record(10))
  expect((await service.getStatistics(1)).getScore()).toBe(10)
  expect(await rowsOf('DBUser1EnglishOther', 'UserProgress')).toHaveLength(1)

  device.setFull(true)
  await expect(login(record(20))).rejects.toMatchObject({ code: 2000 })
  expect((await service.getStatistics(1)).getScore()).toBe(10)
})

test('answers that weren’t uploaded yet survive a login', async () => {
  const row = { Phase: 6, DueDate: 1, Package: 1 }
  const words = [1, 2, 3].map((WordID) => ({ ...row, WordID }))
  const stored = record(10, { wordsProgress: { English: { Basic: words } } })
  await login(stored)
  const answer = (ID: number, isKnown: boolean) =>
    service.setWordProgress(1, 'English', 'Basic', WordModel.createFromObject({ ID, Package: 1 }, 'en'), isKnown, false)
  await answer(1, true) // one phase further
  await answer(2, false) // the same phase, but answered since
  await login(stored)
  const rows = await rowsOf('DBUser1EnglishBasic', 'UserProgress')
  const left = rows.map(({ WordID, Phase, DueDate }) => [WordID, Phase, Number(DueDate) > 1])
  expect(left.sort()).toEqual([
    [1, 7, true],
    [2, 6, true],
    [3, 6, false],
  ])
})

test('a login keeps unsent changes of words, courses and points, and takes everything else from the cloud', async () => {
  const row = { Phase: 6, DueDate: 1, Package: 1 }
  const words = [1, 2, 3].map((WordID) => ({ ...row, WordID }))
  const stored = record(10, { wordsProgress: { English: { Basic: words } } })
  const user = await login(stored)
  const [off, reset] = [1, 2].map((ID) => [WordModel.createFromObject({ ID, Package: 1 }, 'en')])
  await service.setDeactivatedForWords(1, 'EnglishBasic', off, true, false)
  await service.setDeactivatedForWords(1, 'EnglishBasic', reset, false, true)
  await service.addUserLanguage(user, 'French', 'A1')

  await service.finishLesson(user, 'lesson', 5)
  const newer = words.map((word) => ({ ...word, Phase: 7 }))
  await login({ ...stored, statistics: { Score: 30 }, wordsProgress: { English: { Basic: newer } } })

  const rows = await rowsOf('DBUser1EnglishBasic', 'UserProgress')
  const left = rows.map(({ WordID, Phase, Deactivated }) => [WordID, Phase, Boolean(Deactivated)])
  expect(left.sort()).toEqual([
    [1, 7, true],
    [2, 1, false],
    [3, 7, false],
  ])
  const courses = await service.getUserLanguages(user)
  expect(courses.map((course) => course.getLanguage())).toEqual(['English', 'French'])
  expect((await service.getStatistics(1)).getScore()).toBe(35)
})

test('a record without courses removes those of the device only if it is a later upload', async () => {
  const user = await login(record(10, { lastUpload: 1 }))
  await login(record(10, { userLanguages: null }))
  expect(await service.getUserLanguages(user)).toHaveLength(1)
  await login(record(10, { userLanguages: null, lastUpload: 2 }))
  expect(await service.getUserLanguages(user)).toEqual([])
})

test('a login replaces databases that can’t be read any more', async () => {
  await login(record(10))
  for (const database of ['DBUser1', 'DBUser1EnglishOther']) device.writeElsewhere(database, '{broken')
  await login(record(10))
  expect((await service.getStatistics(1)).getScore()).toBe(10)
  expect(await rowsOf('DBUser1EnglishOther', 'UserProgress')).toHaveLength(1)
})

test('a database that can’t be read for a moment isn’t replaced', async () => {
  const user = await login(record(10))
  const before = await service.getSyncBase(user)
  device.writeElsewhere('DBUser1', String(device.entries.get('DBUser1')))
  const read = jest.spyOn(device, 'getEntry').mockRejectedValueOnce(new Error('The disk is busy'))
  await expect(service.getSyncBase(user)).rejects.toBeDefined()
  read.mockRestore()
  expect(await service.getSyncBase(user)).toEqual(before)
})

test('saveUserLogin neither signs a user in nor out', async () => {
  const active = async () => (await rowsOf('DBTindrelV2', 'User')).map(({ Active }) => Active)
  const user = await login(record(10, { user: { ...record(10).user, Active: true } }))
  expect(await active()).toEqual([false])
  await service.activateUser(user)
  await login(record(20))
  expect(await active()).toEqual([true])
  await service.deactivateUsers()
  await login(record(30))
  expect(await active()).toEqual([false])
})

import { WordModel } from '#/core/records/WordModel'
import * as device from './deviceDouble'
import type { UserRecord } from './loginRestore'
import { getCoursesToUpload, makeUser, rowsOf, service, storeProgress } from './testService'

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

const login = (stored: UserRecord) => service.saveUserLogin(stored, 'a@b.c', 'secret')

test('a new device gets all that the back end has', async () => {
  const user = await login(record(10))
  expect([user.getId(), user.getMail()]).toEqual([1, 'a@b.c'])
  expect(await rowsOf('DBUser1EnglishBasic', 'UserProgress')).toMatchObject([{ WordID: 1 }, { WordID: 2 }])
  expect(await rowsOf('DBUser1EnglishOther', 'UserProgress')).toMatchObject([{ WordID: 9, Phase: 2 }])
  expect(await rowsOf('DBUser1EnglishOther', 'Sessions')).toEqual([])
  expect(await rowsOf('DBUser1EnglishBasic', 'Sessions')).toEqual([{ Date: 1, SessionCount: 2 }])
  expect((await service.getUserLanguages(user)).map((course) => course.getSessionCount())).toEqual([4])
  expect(await service.getAllCourseTopics(user)).toEqual({ English: { Basic: { 'A Home': true } } })
  const [league] = await service.getUserLeagues(1)
  expect(league.getCourses().map((course) => [course.getLeagueId(), course.getTitle()])).toEqual([['l1', 'Basic']])
  expect((await service.getUserClubs(1)).map((club) => club.getClubId())).toEqual(['c1'])
  expect(await service.checkPersonalSponsor(1)).toMatchObject([{ SponsorID: 4 }])
  expect((await service.getStatistics(1)).getScore()).toBe(10)
  expect((await service.getSettings(1)).getVibration()).toBe(true)
})

test('who signs in twice at once is stored once', async () => {
  const users = await Promise.all([login(record(10)), login(record(10))])
  expect(users.map((user) => user.getId())).toEqual([1, 1])
  expect(await rowsOf('DBTindrelV2', 'User')).toHaveLength(1)
})

test.each([
  [9, 10, false],
  [10, 10, true],
  [undefined, 0, false],
])(
  'with a score of %s on the back end and %i here, the device is overwritten: %s',
  async (theirs, ours, overwritten) => {
    const known = await service.createNewUser(makeUser(0, { FirebaseId: 'f1', Name: 'Old' }))
    await service.createUserTablesWithoutUserLanguage(known)
    await service.addScore(known, ours, 0)
    await storeProgress(1, 'EnglishBasic', [[3, 1]])
    const user = await login(record(theirs))
    expect([user.getId(), user.getName()]).toEqual([1, overwritten ? 'Ann' : 'Old'])
    expect(await rowsOf('DBUser1EnglishBasic', 'UserProgress')).toHaveLength(overwritten ? 2 : 1)
  },
)

test('while a part is missing, the score stays the old one, and the next login brings the rest', async () => {
  await service.createNewUser(makeUser(0, { FirebaseId: 'f1' }))
  const { replaceItem } = device
  const write = jest
    .spyOn(device, 'replaceItem')
    .mockImplementation((key, value) =>
      key === 'DBUser1EnglishOther' ? Promise.reject(new Error('disk full')) : replaceItem(key, value),
    )
  await expect(login(record(10))).rejects.toMatchObject({ code: 2000 })
  expect((await service.getStatistics(1)).getScore()).toBe(0)
  write.mockRestore()
  await login(record(10))
  expect((await service.getStatistics(1)).getScore()).toBe(10)
  expect(await rowsOf('DBUser1EnglishOther', 'UserProgress')).toHaveLength(1)

  device.setFull(true)
  await expect(service.saveUserLoginUserDatabase(makeUser(1), record(20))).rejects.toBe('disk full')
  expect((await service.getStatistics(1)).getScore()).toBe(10)
})

test('answers that the back end doesn’t know yet outlast a restore', async () => {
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

test('what was switched, reset, added or gained here outlasts a restore, and nothing else', async () => {
  const row = { Phase: 6, DueDate: 1, Package: 1 }
  const words = [1, 2, 3].map((WordID) => ({ ...row, WordID }))
  const stored = record(10, { wordsProgress: { English: { Basic: words } } })
  const user = await login(stored)
  const [off, reset] = [1, 2].map((ID) => [WordModel.createFromObject({ ID, Package: 1 }, 'en')])
  await service.setDeactivatedForWords(1, 'EnglishBasic', off, true, false)
  await service.setDeactivatedForWords(1, 'EnglishBasic', reset, false, true)
  await service.addUserLanguage(user, 'French', 'A1')

  // A training ends while the record is on its way.
  const { saveUserLoginProgressAndSessions: restore } = service
  const spy = jest.spyOn(service, 'saveUserLoginProgressAndSessions').mockImplementationOnce(async (...values) => {
    await service.addScore(user, 5, 0)
    return restore.apply(service, values)
  })
  const newer = words.map((word) => ({ ...word, Phase: 7 }))
  await login({ ...stored, statistics: { Score: 30 }, wordsProgress: { English: { Basic: newer } } })
  spy.mockRestore()

  const rows = await rowsOf('DBUser1EnglishBasic', 'UserProgress')
  const left = rows.map(({ WordID, Phase, Deactivated }) => [WordID, Phase, Boolean(Deactivated)])
  expect(left.sort()).toEqual([
    [1, 6, true],
    [2, 1, false],
    [3, 7, false],
  ])
  const courses = await service.getUserLanguages(user)
  expect(courses.map((course) => course.getLanguage())).toEqual(['English', 'French'])
  expect((await service.getStatistics(1)).getScore()).toBe(35)
})

test('a list of unsent courses that can’t be read any more counts as "all of them"', async () => {
  await login(record(10))
  device.writeElsewhere('coursesToUpload1', '{broken')
  expect(await getCoursesToUpload(1)).toMatchObject([{ language: 'English', title: 'Basic', progress: 1 }])
})

test('what can’t be read any more is replaced', async () => {
  await login(record(10))
  for (const database of ['DBUser1', 'DBUser1EnglishOther']) device.writeElsewhere(database, '{broken')
  await login(record(10))
  expect((await service.getStatistics(1)).getScore()).toBe(10)
  expect(await rowsOf('DBUser1EnglishOther', 'UserProgress')).toHaveLength(1)
})

test('an answer for somebody who has logged out signs nobody in', async () => {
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

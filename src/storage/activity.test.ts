import * as device from './testing/deviceDouble'
import { makeUser, rowsOf, service } from './testing/testService'

const DAY = 86_400_000
const user = makeUser(1)

afterEach(() => {
  jest.useRealTimers()
  jest.restoreAllMocks()
})

const round = { language: 'English', title: 'Basic', points: 10, seconds: 90, hasStartedNewWords: false }

test('finishRound counts a round for its user, course and day, and deletes outdated days', async () => {
  await expect(service.finishRound(user, round)).rejects.toMatchObject({ code: 2010 })
  jest.useFakeTimers({ now: new Date(2024, 0, 20, 13), doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask'] })
  await service.createUserTablesWithoutUserLanguage(user)
  await service.addUserLanguage(user, 'English', 'Basic')
  await service.databaseConnector.deleteTableRows('DBUser1', 'Sessions')
  const midnight = new Date(2024, 0, 20).getTime()
  const days = [13, 12, -365].map((ago) => ({
    Language: 'English',
    Title: 'Basic',
    Date: midnight - ago * DAY,
    SessionCount: 1,
  }))
  await service.databaseConnector.insertMultiple('DBUser1', 'Sessions', days)

  await service.finishRound(user, round)
  await service.finishRound(user, round)
  expect(await rowsOf('DBUser1', 'UserLanguages')).toMatchObject([{ SessionCount: 2, NewSetsCount: 2 }])
  await service.finishRound(user, { ...round, hasStartedNewWords: true })
  expect(await rowsOf('DBUser1', 'UserLanguages')).toMatchObject([{ SessionCount: 3, NewSetsCount: 0 }])
  const counted = (await service.getSessions(1, 'English', 'Basic')).map((day) => [
    day.getDate(),
    day.getSessionCount(),
  ])
  expect(counted).toEqual([
    [midnight - 12 * DAY, 1],
    [midnight, 3],
  ])
  expect((await service.getStatistics(1)).getSessionsCount()).toBe(3)
})

test('rounds and matches that a full device couldn’t store count once, as soon as there is room', async () => {
  await service.createUserTablesWithoutUserLanguage(user)
  await service.addUserLanguage(user, 'English', 'Basic')
  const { replaceItem } = device
  const full = jest
    .spyOn(device, 'replaceItem')
    .mockImplementation((key, ...write) =>
      key === 'DBUser1' ? Promise.reject(new Error('database or disk is full')) : replaceItem(key, ...write),
    )
  const now = jest.spyOn(Date, 'now').mockReturnValue(Date.now() - DAY)
  await expect(service.finishRound(user, round)).rejects.toBeDefined()
  now.mockRestore()
  await service.finishMatch(user, 'm', 3, 120)
  const score = async () => (await service.getStatistics(1)).getScore()
  expect(await score()).toBe(0)
  full.mockRestore()
  const waiting = device.entries.get('waitingRounds1') ?? ''
  expect(await score()).toBe(13)
  const days = (await service.getSessions(1, 'English', 'Basic')).filter((day) => day.getSessionCount() > 1)
  expect(days.map((day) => new Date(day.getDate()).getDate())).toEqual([new Date(Date.now() - DAY).getDate()])
  // As after a sudden end, and in another window.
  device.writeElsewhere('waitingRounds1', waiting)
  expect([await score(), await score()]).toEqual([13, 13])
})

test('lessons and matches add points to totals and clubs, and a repeated match counts once', async () => {
  await expect(service.finishLesson(user, 'lesson', 1)).rejects.toMatchObject({ code: 2010 })
  expect((await service.getStatistics(1)).getScore()).toBe(0)
  await service.addUserLanguage(user, 'English', 'Basic')
  await service.databaseConnector.updateTable('DBUser1', 'UserLanguages', {}, (row) => ({ ...row, SessionCount: 1 }))
  await service.databaseConnector.createTable('DBUser1', 'Statistics', ['SessionsCount'])
  await service.databaseConnector.insertIfNotExists('DBUser1', 'Statistics', { ID: 1, Score: 5, TrainingsScore: 5 })
  await service.getUserClubs(1)
  await service.databaseConnector.insertIfNotExists('DBUser1', 'UserClubs', { ClubId: 'c', Score: 2 })

  expect((await service.getStatistics(1)).getSessionsCount()).toBe(1)
  await Promise.all([
    service.finishLesson(user, 'lesson', 10),
    service.finishMatch(user, 'm1', 5, 120),
    service.finishMatch(user, 'm1', 5, 120),
  ])
  expect(await rowsOf('DBUser1', 'Statistics')).toEqual([
    { Score: 20, TrainingsScore: 15, MatchesScore: 5, TimePlayed: 120, MatchesPlayed: 1, SessionsCount: 1 },
  ])
  expect(await rowsOf('DBUser1', 'UserClubs')).toMatchObject([{ Score: 17 }])
})

test('settings start with their defaults', async () => {
  expect((await service.getSettings(1)).getAutoPlayAudio()).toBe(true)
  await service.setSetting(1, 'BlankMode', true)
  await service.setSetting(1, 'Vibration', false)
  const settings = await service.getSettings(1)
  expect([settings.getBlankMode(), settings.getVibration(), settings.getReminder()]).toEqual([true, false, true])
  expect(await rowsOf('DBUser1', 'MoreSettings')).toHaveLength(1)
})

test('words of a course are counted and found', async () => {
  await service.updateWords('English', 'Basic', [{ ID: 1, Word: 'car', Topic: 'A', Transen: 'meaning' }])
  expect(await service.getNumberAllWords(1, 'English', 'Basic')).toBe(-1)
  await service.updateTargetLanguages([{ language: 'English', title: 'Basic', items: 0 } as never])
  expect(await service.getNumberAllWords(1, 'English', 'Basic')).toBe(1)
  expect((await service.getWord('English', 'Basic', 'car')).getTranslation()).toBe('meaning')
  await expect(service.getWord('English', 'Basic', 'bus')).rejects.toMatchObject({ code: 2400 })
})

import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import type { ApplicationStore } from '#/core/ApplicationStore'
import type { Logger } from '#/core/Logger'
import { remove, writeText } from '#/platform/files'
import { cancel, getScheduled } from '#/platform/notifications'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService, logger, makeUser } from '#/storage/testing/testService'
import { cancelNotifications } from './cancelNotifications'
import type { FireCriteria } from './NotificationModel'
import { NotificationService } from './NotificationService'
import { PushInviteService } from './PushInviteService'

jest.mock('#/backend/database')
jest.mock('#/backend/FirebaseDatabaseService')
const mockDownload = jest.fn((_address: string, _path: string) => new Promise<void>(() => {}))
jest.mock('#/backend/FirebaseStorageService', () => ({
  FirebaseStorageService: class {
    downloadFile = mockDownload
  },
}))

const DAY = 86_400_000
const user = makeUser(1, { FirebaseId: 'anna', QuorvoLeaguePoints: 5 })
const store = {
  user,
  wantedUser: user,
  logger: { ...logger, logEvent: jest.fn(), addNotificationLoggingRequest: (notification: unknown) => notification },
  sponsor: { getSponsorID: () => 7 },
  remoteConfigService: { getTestValue: async () => true },
} as unknown as ApplicationStore
const entries = new AsyncStorageService()
const service = new NotificationService(store)
const getAllStreaks = jest.mocked(FirebaseDatabaseService.prototype.getAllStreaks)

const rule = (notificationId: number, fireCriteria: FireCriteria = {}, text = '') => ({
  ...{ notificationId, fireDate: 2, title: { default: '{nextLeague}' }, text: { default: text }, fireCriteria },
  ...{ imageUrl: 'none', logValue: 'x' },
})
const planned = async () => (await getScheduled()).map(({ id }) => Number(id.split('_')[1]))

beforeEach(async () => {
  for (const { id } of await getScheduled()) await cancel(id)
  getAllStreaks.mockResolvedValue({
    ben: { daysPlayed: 9, lastTimePlayedDate: Date.now() - 3 * DAY, opponentName: '' },
    eva: { daysPlayed: 4, lastTimePlayedDate: Date.now() - DAY, opponentName: '' },
  })
  const numbers = {
    getSessionsCount: () => 11,
    getMatchesPlayed: () => 0,
    getScore: () => 150,
    getTimePlayed: () => 90,
  }
  jest.spyOn(LocalDatabaseService.prototype, 'getStatistics').mockResolvedValue(numbers as never)
  jest.spyOn(LocalDatabaseService.prototype, 'userLanguageExists').mockResolvedValue(false)
  jest.spyOn(LocalDatabaseService.prototype, 'getRandomDueWord').mockResolvedValue('cash $&')
})

test.each<[boolean, FireCriteria]>([
  [true, { countTrainings: { operator: '>', value: '10' } }],
  [false, { countTrainings: { operator: '=', value: '11' } }],
  [true, { countTrainings: { operator: '!=', value: '11' }, timeOfUsage: { operator: '=', value: 1.5 } }],
  [false, { countTrainings: { operator: '<', value: 5 }, pointsTotal: { operator: '=', value: 150 } }],
  [true, { streaks: { operator: '=', value: 4 } }],
  [false, { community: { value: '7' } }],
  [false, { content: { language: 'English', title: 'Basic' } }],
  [false, { whereToCheck: { location: 'afterMatch' } }],
  [true, { whereToCheck: { location: 'ticker' }, ABTestingParam: { key: 'flag', value: 'true' } }],
  [false, { story: { name: 'comeback', number: 2 } }],
])('a notification is planned: %s, if its rule is %j', async (holds, criteria) => {
  await entries.setNotifications([rule(1, criteria)])
  await service.scheduleNotifications('ticker')
  expect(await planned()).toEqual(holds ? [1] : [])
})

test('the next notification of a story is planned once the one before was opened', async () => {
  await entries.setNotifications([1, 2].map((number) => rule(number, { story: { name: 'comeback', number } })))
  await service.scheduleNotifications('ticker')
  expect(await planned()).toEqual([1])
  await entries.setNotificationStories({ comeback: 2 })
  await service.scheduleNotifications('ticker')
  expect(await planned()).toEqual([2])
})

test('scheduleNotifications replaces earlier notifications, but keeps them if it fails', async () => {
  const onlyGerman = { ...rule(3), title: { de: 'Komm zurück' } }
  await entries.setNotifications([
    rule(1, {}, 'A {randomDueWord}, a {randomDueWord}'),
    rule(2, { story: undefined }),
    onlyGerman,
  ])
  await Promise.all([service.scheduleNotifications('ticker'), service.scheduleNotifications('afterMatch')])
  expect(await planned()).toEqual([1, 2])
  expect((await getScheduled())[0]).toMatchObject({ title: '5', body: 'A cash $&, a {randomDueWord}', weekly: true })

  await entries.setNotifications([])
  getAllStreaks.mockRejectedValueOnce(new Error('The cloud is busy'))
  await service.scheduleNotifications('ticker')
  expect(await planned()).toEqual([1, 2])
  await cancelNotifications(store, 1)
  expect(await planned()).toEqual([])
})

test('an Arabic word in a notification doesn’t reverse the sentence around it', async () => {
  jest.mocked(LocalDatabaseService.prototype.getRandomDueWord).mockResolvedValue('كلب')
  expect(await service.parseText('{randomDueWord}: 3 new words')).toBe('\u200e\u2068كلب\u2069: 3 new words')
})

test.each([
  [5, '100'],
  [99, '100'],
  [-1, '100'],
  [6, '-50'],
])('{pointsToNextLeague} for a user in league %i is %s', async (league, points) => {
  user.setQuorvoLeaguePoints(league)
  expect(await service.parseText('{pointsToNextLeague}')).toBe(points)
})

const everyDay = Array(7).fill(true)
const thursdays = everyDay.map((_, day) => day === 4)
const at = (hour: number, minute = 0, year = 2026) => new Date(year, 0, 1, hour, minute)

test.each([
  ['on the next allowed day', thursdays, at(10), at(12)],
  ['within the next days', everyDay, at(10), at(22)],
  ['past midnight', thursdays, at(22), at(1)],
  ['between times that were picked on different days', thursdays, at(10), at(11, 30, 1970)],
])('a match invitation comes %s', (_, weekdays, start, end) => {
  const service = new PushInviteService()
  const minutes = (date: Date) => date.getHours() * 60 + date.getMinutes()
  const length = (minutes(end) - minutes(start) + 1440) % 1440
  for (let draw = 0; draw < 50; draw++) {
    const invite = service._calculateNextInvite(start, end, weekdays)
    const opening = new Date(invite)
    opening.setMinutes(opening.getMinutes() - ((minutes(opening) - minutes(start) + 1440) % 1440))
    expect(weekdays[opening.getDay()]).toBe(true)
    expect((minutes(new Date(invite)) - minutes(start) + 1440) % 1440).toBeLessThan(length)
    expect(invite).toBeGreaterThan(Date.now())
  }
})

test('match invitations are planned until the user allows no day for them', async () => {
  const service = new PushInviteService()
  const save = (weekdays: boolean[]) =>
    service.saveAndSetPushInvites(user, at(10), at(22), weekdays, store.logger as Logger, false)
  expect(await service.weekdayPushInvitesExist(1)).toBe(false)
  await save(everyDay)
  expect(await getScheduled()).toMatchObject([{ id: 'QuorvoPushInviteNotification1', data: { userId: 'anna' } }])
  expect(await service.isPushInviteActive(1)).toBe(true)
  await save(everyDay.map(() => false))
  expect(await getScheduled()).toEqual([])
  expect([await service.isPushInviteActive(1), await service.weekdayPushInvitesExist(1)]).toEqual([false, true])
})

test('a match invitation is planned at once, and gets its picture later unless it was cancelled', async () => {
  const service = new PushInviteService()
  let bringPicture = () => {}
  mockDownload.mockImplementation(async (_, path) => {
    await new Promise<void>((resolve) => (bringPicture = resolve))
    await writeText(path, 'picture')
  })
  const settle = () => new Promise((resolve) => setTimeout(resolve, 20))
  const save = async (weekdays = everyDay) => {
    await service.saveAndSetPushInvites(user, at(10), at(22), weekdays, store.logger as Logger, true)
    await settle()
  }
  const images = async () => (await getScheduled()).map(({ image }) => !!image)
  await save()
  await save(everyDay.map(() => false))
  bringPicture()
  await settle()
  expect(await images()).toEqual([])
  await remove('/Invitations')
  await save()
  expect(await images()).toEqual([false])
  bringPicture()
  await settle()
  expect(await images()).toEqual([true])
})

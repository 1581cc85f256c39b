import type { UserModel } from '#/core/records/UserModel'
import type { WordModel } from '#/core/records/WordModel'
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

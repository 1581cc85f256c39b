import { silentLogger } from './testing/testCloud'
import { type App, testDevices } from './testing/testDevices'

jest.mock('#/platform/keyValueStore', () => jest.requireActual('#/storage/testing/deviceDouble'))
jest.mock('#/platform/credentials')
jest.mock('#/platform/files')
jest.mock('#/platform/sharedStore')
jest.mock('#/platform/notifications', () => ({ getPushToken: async () => null }))

const cloud = testDevices()
const logger = silentLogger()
const [LANGUAGE, LIST] = ['Portuguese - Brazil', 'Personal']

let account: { id: string; mail: string }
const titleOf = () => `__${account.id}__${LIST}`

/** One of the learner's devices, with their words. */
class Phone {
  readonly device = cloud.newDevice()
  app!: App
  id = 0

  async start(stored?: ReadonlyMap<string, string>) {
    this.app = await this.device.start(stored)
  }

  /** A learner who begins here, or logs in. */
  async begin() {
    await this.start()
    await this.run(async ({ UserModel, FirebaseDatabaseService, local }) => {
      const user = new UserModel()
      const mail = account?.mail ?? `${Math.random()}@example.com`
      user.setMail(mail)
      user.setPassword('secret')
      const service = new FirebaseDatabaseService(user, logger)
      account ??= { mail, id: (await service.registerWithMail(mail, 'secret')).uid }
      await service.signInWithMail(mail, 'secret')
      user.setFirebaseId(account.id)
      const created = await local.createNewUser(user)
      await local.createUserTablesWithoutUserLanguage(created)
      this.id = created.getId()
    })
  }

  run<Result>(work: (app: App) => Promise<Result>): Promise<Result> {
    return this.device.run(() => work(this.app))
  }

  private async use<Result>(
    work: (
      service: InstanceType<App['FirebaseDatabaseService']>,
      user: Awaited<ReturnType<App['local']['getUser']>>,
    ) => Promise<Result>,
  ): Promise<Result> {
    return this.run(async ({ FirebaseDatabaseService, local }) => {
      const user = await local.getUser(this.id)
      return work(new FirebaseDatabaseService(user, logger), user)
    })
  }

  sync = () => this.use((service, user) => service.syncDictionary(user, [{ language: LANGUAGE, title: LIST }], false))

  upload = () => this.use((service, user) => service.syncUser(user))

  add = (Word: string, translations: object = { Transde: `${Word} (de)` }) =>
    this.use(async (service) => {
      const word = { Word, Misc: Word, ...translations }
      await service.addToDictionary(account.id, LANGUAGE, LIST, `verbaro_${Word}`, word)
    })

  remove = (word: string) =>
    this.use((service) => service.removeFromDictionary(account.id, LANGUAGE, LIST, `verbaro_${word}`))

  /** As an upload does that finds the cloud set back. */
  notice = () => this.run(({ entries }) => entries.setLastDictionaryUpdate(account.id, LANGUAGE, titleOf(), 0))

  learn = (word: string) =>
    this.run(async ({ local }) => {
      const user = await local.getUser(this.id)
      const found = await local.getWord(LANGUAGE, titleOf(), word)
      await local.setWordProgress(user.getId(), LANGUAGE, titleOf(), found, true, true)
    })

  /** Each word with its number, its translation, and whether it is being learnt. */
  words = () =>
    this.run(async ({ local }) => {
      const user = await local.getUser(this.id)
      const learnt = (await local.getProgress(user.getId(), LANGUAGE, titleOf())).map((row) => row.getWordId())
      const translations = await local._getTranslations(LANGUAGE + titleOf(), 'de')
      return (await local.getAllWords(LANGUAGE, titleOf()))
        .map(({ ID, Word }) => [Word, ID, translations[ID]?.Word, learnt.includes(ID)])
        .sort()
    })
}

it('a device brings back the words that the cloud lost when it was restored from a backup, and keeps their progress', async () => {
  const [one, other] = [new Phone(), new Phone()]
  await one.begin()
  await other.begin()
  for (const word of ['gato', 'fim']) await one.add(word)
  await one.remove('fim')
  await one.sync()
  const place = `users/${account.id}/Courses`
  const copy = cloud.read(place)

  for (const word of ['rio', 'sol']) await one.add(word)
  await one.sync()
  await one.learn('rio')
  cloud.write(place, copy)
  // It has never heard of those two, and gives the number of one away.
  await other.sync()
  await other.add('mar', {})
  await other.sync()

  const all = [
    ['gato', 1, 'gato (de)', false],
    ['mar', 3, undefined, false],
    ['rio', 5, 'rio (de)', true],
    ['sol', 4, 'sol (de)', false],
  ]
  // The app may end at any moment of it.
  const [stored, forgetful] = [new Map(one.app.device.entries), cloud.read(place)]
  let calls = 0
  for (let isDone = false; !isDone; calls += 3) {
    cloud.write(place, forgetful)
    await one.start(stored)
    isDone = await Promise.race([one.sync().then(() => true), one.app.device.dieAfter(calls).then(() => false)])
    if (!isDone) {
      await one.start()
      await one.sync()
    }
    void one.app.device.dieAfter(Number.POSITIVE_INFINITY)
    expect([calls, await one.words()]).toEqual([calls, all])
  }
  expect(calls).toBeGreaterThan(30)

  // Once more, and this time an upload notices it while the words are brought here.
  cloud.write(place, copy)
  jest.spyOn(one.app.local.constructor.prototype, 'createWordsTable').mockImplementationOnce(() => one.notice())
  await one.add('lua')
  await one.sync()
  await one.sync()
  all.splice(1, 0, ['lua', 6, 'lua (de)', false])
  expect(await one.words()).toEqual(all)
  const nobody = new Phone()
  await nobody.begin()
  for (const phone of [other, nobody]) {
    await phone.sync()
    expect(await phone.words()).toEqual(all.map(([word, id, translation]) => [word, id, translation, false]))
  }
})

it.each(['set back', 'lost'])('personal words are uploaded again when the user’s record was %s', async (event) => {
  const place = `users/${account.id}`
  const phone = new Phone()
  await phone.begin()
  await phone.upload()
  const copy = cloud.read(place)
  await phone.add(event)
  await phone.sync()
  await phone.learn(event)
  await phone.upload()
  cloud.write(place, event === 'lost' ? null : copy)
  await phone.upload()
  await phone.sync()
  expect(JSON.stringify(cloud.read(`${place}/Courses`))).toContain(`"${event}"`)
  expect((await phone.words()).find(([word]) => word === event)).toContain(true)
})

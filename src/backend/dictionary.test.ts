import { SharedStorageService } from '#/core/SharedStorageService'
import { services } from '#/core/services'
import { exists, writeText } from '#/platform/files'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { setCurrentLocale } from '#/texts/texts'
import { silentLogger, testCloud } from './testing/testCloud'

jest.mock('#/platform/credentials')
jest.mock('#/platform/sharedStore')
jest.mock('#/platform/files')
jest.mock('#/platform/notifications', () => ({ getPushToken: async () => null }))

const cloud = testCloud()

async function signedInLearner() {
  const { FirebaseDatabaseService, UserModel, database } = await cloud.device()
  const { LocalDatabaseService } = await import('#/storage/LocalDatabaseService')
  const { path } = await import('./path')
  const local = new LocalDatabaseService(silentLogger())
  const user = new UserModel()
  const service = new FirebaseDatabaseService(user, silentLogger())
  const { uid } = await service.registerWithMail(`${Math.random()}@example.com`, 'secret')
  user.setFirebaseId(uid)
  const stored = await local.createNewUser(user)
  const list = (language: string) => path('users', uid, 'Courses', language, 'Personal')
  return {
    user: stored,
    uid,
    service,
    local,
    add: (word: string, sense = word, language = 'Portuguese - Brazil') =>
      service.addToDictionary(uid, language, 'Personal', `verbaro_${sense}`, { Word: word, Misc: sense }),
    sync: (withMedia = false, language = 'Portuguese - Brazil') =>
      service.syncDictionary(stored, [{ language, title: 'Personal' }], withMedia),
    items: async (language: string) =>
      Object.values((await database.read<Record<string, unknown>>(list(language))) ?? {}),
    words: async (language = 'Portuguese - Brazil') =>
      (await local.getAllWords(language, `__${uid}__Personal`)).map(({ ID, Word }) => [ID, Word]),
  }
}

it('addToDictionary gives each word its own ID, and a removed word its old one when it is added again', async () => {
  const { add, service, uid, items } = await signedInLearner()
  await Promise.all(Array.from({ length: 11 }, (_, index) => add(`word${index}`)))
  const numbers = async () =>
    (await items('PortugueseBrazil')).flatMap((item) => (item as { Word?: { ID: number } }).Word ?? [])
  const words = (await numbers()) as { ID: number; Package: number; Word: string }[]
  expect(words.map(({ ID }) => ID).sort((a, b) => a - b)).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11])
  for (const { ID, Package } of words) expect(Package).toBe(ID === 11 ? 2 : 1)

  const number = words.find(({ Word }) => Word === 'word3')?.ID
  await service.removeFromDictionary(uid, 'Portuguese - Brazil', 'Personal', 'verbaro_word3')
  await service.removeFromDictionary(uid, 'Portuguese - Brazil', 'Personal', 'verbaro_unknown')
  await add('word3')
  const again = (await numbers()).filter((word) => (word as unknown as { Word: string }).Word === 'word3')
  expect(again).toEqual([{ ID: number, Package: 1, Personal: true, Word: 'word3', Misc: 'word3' }])
})

it('syncDictionary adds and removes words on the device as in the cloud', async () => {
  const { add, sync, words, service, uid, user, local } = await signedInLearner()
  const shared = new SharedStorageService()
  await add('gato')
  await add('cão')
  expect(await sync()).toBe(true)
  expect(await words()).toEqual([
    [1, 'gato'],
    [2, 'cão'],
  ])
  expect(await local.userLanguageExists(user, 'Portuguese - Brazil', `__${uid}__Personal`)).toBe(true)
  expect(await shared.isWordIdentifierInIndices(uid, 'verbaro_gato')).toEqual(['br'])

  await service.removeFromDictionary(uid, 'Portuguese - Brazil', 'Personal', 'verbaro_gato')
  expect(await sync()).toBe(true)
  expect(await words()).toEqual([[2, 'cão']])
  expect(await shared.isWordIdentifierInIndices(uid, 'verbaro_gato')).toEqual([])
  expect((await service.getMissingTranslations(uid, 'Transde')).translations).toEqual([
    { WordIdentifier: 'cão', Language: 'PortugueseBrazil' },
  ])
  expect(await service.syncDictionary(user, [])).toBe(false)

  // The learner has given the course up: only another word brings it back.
  const course = ['Portuguese - Brazil', `__${uid}__Personal`] as const
  await local.deleteUserLanguage(user.getId(), ...course)
  await service.removeFromDictionary(uid, 'Portuguese - Brazil', 'Personal', 'verbaro_cão')
  await sync()
  expect(await local.userLanguageExists(user, ...course)).toBe(false)
  await add('rio')
  await sync()
  expect(await local.userLanguageExists(user, ...course)).toBe(true)
})

it('removing a word deletes its progress on the device and in the cloud, and once added again, it can be learnt anew', async () => {
  const { add, sync, service, uid, user, local } = await signedInLearner()
  const course = ['Portuguese - Brazil', `__${uid}__Personal`] as const
  const learn = async (id: number) => {
    const word = (await local.getWords(...course)).find((word) => word.getId() === id)
    if (word) await local.setWordProgress(user.getId(), ...course, word, true, true)
  }
  const learnt = async () => (await local.getProgress(user.getId(), ...course)).map((word) => word.getWordId())
  const learntInCloud = () =>
    Object.values((cloud.read(`users/${uid}/wordsProgress/${course.join('/')}`) ?? {}) as Record<string, object>).map(
      (row) => (row as { WordID: number }).WordID,
    )
  await local.beginAccount(user.getId(), uid)
  await service.syncUser(user, () => {})
  for (const word of ['gato', 'cão']) await add(word)
  await sync()
  for (const id of [1, 2]) await learn(id)
  await service.syncUser(user, () => {})
  expect(learntInCloud()).toEqual([1, 2])
  const before = cloud.read(`users/${uid}/wordsProgress`)

  await service.removeFromDictionary(uid, course[0], 'Personal', 'verbaro_gato')
  await sync()
  // Another device has uploaded something meanwhile.
  cloud.write(`users/${uid}/lastUpload`, 99)
  await service.syncUser(user, () => {})
  expect([await learnt(), learntInCloud()]).toEqual([[2], [2]])

  // Somebody adds the word there, and learns it at once.
  await add('gato')
  cloud.write(`users/${uid}/wordsProgress`, before)
  cloud.write(`users/${uid}/lastUpload`, 200)
  await service.syncUser(user, () => {})
  await sync()
  await learn(2)
  await service.syncUser(user, () => {})
  expect([await learnt(), learntInCloud()]).toEqual([
    [1, 2],
    [1, 2],
  ])

  // There, both words are removed and added again.
  cloud.write(`users/${uid}/wordsProgress`, null)
  cloud.write(`users/${uid}/lastUpload`, 300)
  await service.syncUser(user, () => {})
  expect([await learnt(), learntInCloud()]).toEqual([[], []])
})

it('a word stays in the dictionary’s index when only one of its two meanings is removed', async () => {
  const { service, sync, uid, local } = await signedInLearner()
  const shared = new SharedStorageService()
  await setCurrentLocale('br')
  for (const sense of ['river', 'money'])
    await service.addToDictionary(uid, 'English', 'Personal', `verbaro_${sense}`, {
      Word: 'bank',
      Misc: sense,
      Transbr: 'banco',
    })
  await sync(false, 'English')
  await service.removeFromDictionary(uid, 'English', 'Personal', 'verbaro_river')
  await sync(false, 'English')
  expect(await shared.isWordInIndices(uid, 'bank')).toEqual(['en'])
  expect(await shared.isWordInIndices(uid, 'banco')).toEqual(['en'])
  expect(await shared.isWordIdentifierInIndices(uid, 'verbaro_river')).toEqual([])
  // Courses know some languages by other names than the dictionary.
  expect((await local.getWords('English', `__${uid}__Personal`)).map((word) => word.getTranslation())).toEqual([
    'banco',
  ])

  await service.removeFromDictionary(uid, 'English', 'Personal', 'verbaro_money')
  await sync(false, 'English')
  expect(await shared.isWordInIndices(uid, 'bank')).toEqual([])
  await setCurrentLocale('en')
})

it('a word that another device adds during a sync arrives with the next one', async () => {
  const { add, sync, words, local } = await signedInLearner()
  await add('gato')
  const create = local.createWordsTable
  const { LocalDatabaseService } = await import('#/storage/LocalDatabaseService')
  const slow = jest
    .spyOn(LocalDatabaseService.prototype, 'createWordsTable')
    .mockImplementationOnce(async (...course) => {
      await add('cão')
      await new Promise((resolve) => setTimeout(resolve, 20))
      await create.apply(local, course)
    })
  await sync()
  expect(slow).toHaveBeenCalled()
  await sync()
  expect((await words()).map(([, word]) => word)).toEqual(['gato', 'cão'])
})

it('a device whose clock was ahead still gets new words', async () => {
  const { add, sync, words, uid } = await signedInLearner()
  const { database } = await cloud.device()
  const values = new AsyncStorageService()
  const shared = new SharedStorageService()
  const course = [uid, 'Portuguese - Brazil', `__${uid}__Personal`] as const
  const hour = 3_600_000
  await values.setLastDictionaryUpdate(...course, Date.now() + hour)
  await shared.setLastIndicesUpdate(...course, Date.now() + hour)
  await add('gato')
  await sync()
  expect(await words()).toEqual([[1, 'gato']])
  expect(await shared.isWordIdentifierInIndices(uid, 'verbaro_gato')).toEqual(['br'])

  const offset = jest.spyOn(database, 'serverTimeOffset').mockResolvedValue(-hour)
  await sync()
  offset.mockRestore()
  expect(await values.getLastDictionaryUpdate(...course)).toBeLessThan(Date.now() - hour + 1000)
})

it('syncDictionary retries a word’s picture until it has arrived, and downloads no picture or sound twice', async () => {
  const { service, uid, sync, user, local } = await signedInLearner()
  const add = (sense: string, Word: string, Picture?: string) =>
    service.addToDictionary(uid, 'Japanese', 'Personal', `verbaro_${sense}`, { Word, Picture, FirebaseAudio: Word })
  await add('cat', '猫')
  await add('dog', '犬', 'dog')
  await sync(false, 'Japanese')
  const title = `__${uid}__Personal`
  const getSounds = async () =>
    (await local.getAllWords('Japanese', title)).map((row) => (row as unknown as { Soundfile: string }).Soundfile)
  const sounds = await getSounds()
  expect(new Set(sounds).size).toBe(2)
  expect(await exists(sounds[0])).toBe(false)

  const storeImage = jest.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue(undefined)
  services.dictionaryMedia = { storeImage, storeAudio: jest.fn() }
  const { FirebaseStorageService } = await import('./FirebaseStorageService')
  const audio = jest.spyOn(FirebaseStorageService.prototype, 'audio').mockResolvedValue('/sound.mp3')
  jest.spyOn(console, 'warn').mockImplementation(() => {})
  for (let run = 0; run < 3; run++) await service.syncDictionary(user, [{ language: 'Japanese', title: 'Personal' }])
  expect(storeImage.mock.calls).toEqual([
    ['dog', 'Japanese', title],
    ['dog', 'Japanese', title],
  ])
  expect(audio).toHaveBeenCalledTimes(2)

  // Two runs at once: each takes off the list what it has fetched, and nothing else.
  const shared = new SharedStorageService()
  const list = (name: string) => shared.addMediaFileToDownload(uid, 'Japanese', title, 'verbaroImage', [{ name }])
  await list('first')
  storeImage.mockImplementationOnce(async () => {
    await shared.clearMediaFilesToDownload(uid, 'Japanese', title, 'verbaroImage')
    await list('second')
  })
  await service.syncDictionary(user, [{ language: 'Japanese', title: 'Personal' }])
  expect(await shared.getMediaFilesToDownload(uid, 'Japanese', title, 'verbaroImage')).toEqual([{ name: 'second' }])

  // When the whole list is read once more, what has come stays.
  await writeText(sounds[0], 'sound')
  await new AsyncStorageService().setLastDictionaryUpdate(uid, 'Japanese', title, 0)
  await sync(false, 'Japanese')
  expect((await getSounds()).map((sound) => sounds.includes(sound))).toEqual([true, false])
})

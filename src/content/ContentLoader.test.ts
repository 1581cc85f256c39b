import type { WordsVersion } from '#/backend/areas/words'
import { testCloud } from '#/backend/testing/testCloud'
import type { UserModel } from '#/core/records/UserModel'
import type { AlertButton } from '#/platform/alerts'
import type { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { rowOf, writeCourse } from '../../cloud/testCourse'
import { newFolder } from '../../local-cloud/testFolder'

jest.mock('#/platform/credentials')
jest.mock('#/platform/alerts', () => ({ alert: jest.fn() }))
jest.mock('#/platform/keyValueStore', () => jest.requireActual('#/storage/testing/deviceDouble'))
jest.mock('#/basics/TimeoutHelper', () => ({ TimeoutHelper: { timeout: async () => {} } }))
// The build for Node: the phones' one wants their XMLHttpRequest.
jest.mock('@firebase/storage', () => jest.requireActual('../../node_modules/@firebase/storage/dist/index.node.cjs.js'))

const cloud = testCloud()

/** A device with common data and one course, which is still to be loaded. */
async function newDevice(language: string, title: string) {
  const { UserModel } = await cloud.newDevice()
  const [{ CommonsLoader }, { ContentLoader }, { LocalDatabaseService }, { Logger }, files, disk, { alert }] =
    await Promise.all([
      import('./CommonsLoader'),
      import('./ContentLoader'),
      import('#/storage/LocalDatabaseService'),
      import('#/core/Logger'),
      import('#/platform/files'),
      import('#/storage/testing/deviceDouble'),
      import('#/platform/alerts'),
    ])
  const logger = new Logger()
  const local = new LocalDatabaseService(logger)
  const user = await local.createNewUser(new UserModel())
  await local.createUserTablesWithoutUserLanguage(user)
  await local.addUserLanguage(user, language, title)
  const commons = new CommonsLoader(logger)
  await commons.initializeCommons()
  expect(await commons.syncCommons()).toBe(true)

  /** The files that arrive, and what happens to them on their way. */
  const transfers = {
    arrived: [] as string[],
    change: (response: Response, _path: string) => response,
    /** What the cloud no longer has. */
    isGone: (_path: string) => false,
  }
  const { fetch } = globalThis
  globalThis.fetch = async (input, init) => {
    const [, name = '', isContent] = /\/o\/([^?]*)(\?alt=media)?/.exec(String(input)) ?? []
    const path = decodeURIComponent(name)
    if (transfers.isGone(path)) return new Response('{}', { status: 404 })
    const response = await fetch(input, init)
    if (!isContent) return response
    const changed = transfers.change(response, path)
    transfers.arrived.push(path)
    return changed
  }

  return {
    user,
    local,
    files,
    disk,
    transfers,
    alert: jest.mocked(alert),
    syncCatalogue: () => new CommonsLoader(logger).syncTargetLanguages(),
    /** As after a start of the app. */
    startLoader() {
      const loader = new ContentLoader(logger)
      loader.setUser(user)
      return loader
    },
    words: async () => (await local.getAllWords(language, title)).map(({ Word }) => Word),
    version: async () => (await local.checkForWordsVersion(language, title))[0]?.Version,
  }
}

const breakOff = (): never => {
  throw new TypeError('The connection was lost')
}

it('a course is downloaded completely: first its words, then pictures and sounds', async () => {
  const { user, files, local, startLoader, words, version } = await newDevice('Deutsch', 'Beginner')
  const loader = startLoader()
  let atFirst: Promise<[number, boolean]> | undefined
  loader.addProgressAllWordsWatcher((share) => {
    if (share === 1) atFirst = Promise.all([words().then(({ length }) => length), files.exists('/Deutsch/Beginner')])
  })
  loader.onNewContent = jest.fn()
  await loader.loadCoursesAndWords(user)
  expect(await atFirst).toEqual([372, false])
  // Screens are drawn again for its words and for its topics.
  await loader.loadCoursesAndWords(user)
  expect(loader.onNewContent).toHaveBeenCalledTimes(2)

  const [hello] = await local.getAllWords('Deutsch', 'Beginner')
  expect(hello).toMatchObject({ Word: 'Hallo', Picture: '/Deutsch/Beginner/hello.png' })
  expect(await files.list('/Deutsch/Beginner')).toHaveLength(372 * 3)
  expect(await version()).toBe(3.7)
  expect(loader.hasError).toBe(false)
})

it('an interrupted download of a course goes on where it stopped', async () => {
  for (let count = 0; count < 7; count++) {
    const { user, files, transfers, startLoader, words, version } = await newDevice('English', 'Beginner')
    transfers.arrived = []
    transfers.change = (response) => (transfers.arrived.length < count ? response : breakOff())
    const loader = startLoader()
    await loader.loadCoursesAndWords(user)
    expect([await version(), loader.hasError]).toEqual(count === 0 ? [undefined, true] : [1.2, false])
    expect(await words()).toHaveLength(count === 0 ? 0 : 108)

    transfers.change = (response) => response
    const next = startLoader()
    await next.loadCoursesAndWords(user)
    expect([await version(), next.hasError]).toEqual([1.2, false])
    expect(await files.list('/English/Beginner')).toHaveLength(108 * 3)
    expect(transfers.arrived.sort()).toEqual([...new Set(transfers.arrived)])
    expect(transfers.arrived).toHaveLength(7)
  }
})

const lacksPictures = { isGone: (path: string) => path.startsWith('Images') }
it.each([
  ['is downloaded anew when they have been replaced meanwhile', lacksPictures, 6],
  ['gets only these when the cloud has them again', lacksPictures, 3],
  [
    'gets only these when their download had failed',
    { change: (response: Response, path: string) => (path.startsWith('Images') ? breakOff() : response) },
    3,
  ],
])('a course that lacks packages %s', async (_, harm, count) => {
  const { user, files, local, transfers, startLoader, version } = await newDevice('English', 'Beginner')
  const unharmed = { ...transfers }
  Object.assign(transfers, harm)
  for (let start = 0; start < 2; start++) {
    // The device knows those of an older version.
    if (start === 1 && count === 6)
      await local.saveAvailableCoursePackages('English', 'Beginner', 'images', { 1: 'Images/older.zip' })
    const loader = startLoader()
    await loader.loadCoursesAndWords(user)
    // Its words can be learnt.
    expect(loader.progressAllWords).toBe(1)
  }
  Object.assign(transfers, unharmed, { arrived: [] })
  await startLoader().loadCoursesAndWords(user)
  expect(transfers.arrived).toHaveLength(count)
  expect(await files.list('/English/Beginner')).toHaveLength(108 * 3)
  expect(await version()).toBe(1.2)
})

it.each([
  ['a bad connection has stopped are downloaded some minutes later', breakOff, [0, 3, 0]],
  [
    'a full device couldn’t store are downloaded once there is room',
    () => {
      throw new Error('No space left on device')
    },
    [0, 0, 3],
  ],
])('pictures that %s', async (_, fail, expected) => {
  const { user, files, transfers, startLoader } = await newDevice('English', 'Beginner')
  const { change } = transfers
  const freeSpace = jest.spyOn(files, 'freeSpace').mockResolvedValue(0)
  transfers.change = (response, path) => (path.startsWith('Images') ? fail() : response)
  const loader = startLoader()
  await loader.loadCoursesAndWords(user)
  transfers.change = change
  const counts: number[] = []
  const { now } = Date
  for (const minutes of [0, 6, 7]) {
    Date.now = () => now() + minutes * 60_000
    if (minutes === 7) freeSpace.mockResolvedValue(1e9)
    transfers.arrived = []
    // As whenever the app comes to the front.
    await loader.loadCoursesAndWords(user)
    counts.push(transfers.arrived.length)
  }
  Date.now = now
  expect(counts).toEqual(expected)
})

it('a user’s course that the catalogue lacks counts as not downloaded yet, unless the cloud lacks it, too', async () => {
  const { user, local, startLoader, syncCatalogue } = await newDevice('English', 'Beginner')
  const folder = newFolder()
  const title = 'Farm'
  const load = async (renewCatalogue: () => Promise<boolean>) => {
    const loader = startLoader()
    loader.renewCatalogue = renewCatalogue
    await loader.loadCoursesAndWords(user)
    const course = await local.getTargetLanguage('English', title)
    return [loader.progressPerCourse.English[title], await local.lacksWords(course), (await words()).length]
  }
  const words = () => local.getAllWords('English', title).catch(() => [])
  const answer = async () => {
    await syncCatalogue()
    return true
  }
  // Taken on another device.
  await local.addUserLanguage(user, 'English', title)
  expect(await load(async () => false)).toEqual([0, true, 0])
  expect(await load(answer)).toEqual([1, false, 0])
  expect((await local.getTargetLanguages()).map((course) => course.getTitle())).not.toContain(title)
  expect(await load(() => Promise.reject(new Error('The cloud was asked again')))).toEqual([1, false, 0])

  writeCourse(folder, { title, words: { 1: ['dog', 'Hund'], 2: ['cat', 'Katze'] } })
  await cloud.upload(folder)
  await syncCatalogue()
  expect(await load(async () => false)).toEqual([1, false, 2])
})

describe('a newer version', () => {
  const animals = ['dog', 'cat', 'cow', 'pig', 'hen', 'owl', 'fox']
  const words = Object.fromEntries(animals.map((name, index) => [index + 1, [name, name] as [string, string]]))
  const folder = newFolder()
  let count = 0

  async function learn(local: LocalDatabaseService, user: UserModel, title: string, ids: number[]) {
    const progress = `DBUser${user.getId()}English${title}`
    await local.databaseConnector.createTable(progress, 'UserProgress', [])
    const rows = ids.map((WordID) => ({ ID: WordID, WordID, Phase: 4, Package: 1 }))
    await local.databaseConnector.insertMultiple(progress, 'UserProgress', rows)
  }

  /** A device that has the first version of a course, whose second one has come meanwhile. */
  async function newCourse() {
    const title = `Animals${++count}`
    const publish = async (newer: typeof words) => {
      writeCourse(folder, { title, words: newer })
      await cloud.upload(folder)
    }
    await publish(words)
    const device = await newDevice('English', title)
    await device.startLoader().loadCoursesAndWords(device.user)
    expect(await device.version()).toBe(1)
    const { 7: _, ...others } = words
    const second = { ...others, 1: ['dog', 'Hund'] as [string, string], 8: ['bee', 'Biene'] as [string, string] }
    await publish(second)
    await device.syncCatalogue()
    /** The learner presses a button of the next alert. */
    const answer = (index: number) =>
      device.alert.mockImplementationOnce((_title, _message, buttons) => (buttons as AlertButton[])[index].onPress?.())
    return { ...device, title, second, publish, answer }
  }

  it('adds, changes and removes words, and keeps the progress of those that stay', async () => {
    const { user, files, local, startLoader, syncCatalogue, title, second, publish, version } = await newCourse()
    // Another device has met the newest word, number 9, already.
    await learn(local, user, title, [1, 2, 7, 9])
    await publish({ ...second, 2: ['cat', 'Katze'], 9: ['ant', 'Ameise'] })
    await syncCatalogue()
    const loader = startLoader()
    loader.onNewContent = jest.fn()
    await loader.loadCoursesAndWords(user)

    expect(await version()).toBe(3)
    expect(loader.onNewContent).toHaveBeenCalled()
    const translations = await local._getTranslations(`English${title}`, 'de')
    expect([1, 2, 8, 9].map((id) => translations[id]?.Word)).toEqual(['Hund', 'Katze', 'Biene', 'Ameise'])
    expect((await local.getAllWords('English', title)).map(({ ID }) => ID)).toEqual([1, 2, 3, 4, 5, 6, 8, 9])
    for (const name of ['bee', 'ant']) expect(await files.exists(`/English/${title}/${name}.png`)).toBe(true)
    const learnt = await local.getProgress(user.getId(), 'English', title)
    expect(learnt.map((word) => [word.getWordId(), word.getPhase()])).toEqual([1, 2, 9].map((id) => [id, 4]))
  })

  it('that removed words by mistake deletes no progress once it was corrected', async () => {
    const { user, local, startLoader, syncCatalogue, title, second, publish, version } = await newCourse()
    await learn(local, user, title, [2, 3, 7])
    await publish({ 1: second[1] })
    await publish(second)
    await syncCatalogue()
    await startLoader().loadCoursesAndWords(user)
    expect(await version()).toBe(4)
    // Number 7 is gone for good.
    const learnt = await local.getProgress(user.getId(), 'English', title)
    expect(learnt.map((word) => [word.getWordId(), word.getPhase()])).toEqual([2, 3].map((id) => [id, 4]))
    expect((await local.getAllWords('English', title)).map(({ ID }) => ID)).toEqual([1, 2, 3, 4, 5, 6, 8])
  })

  it('that has a word without an ID doesn’t replace the device’s same word', async () => {
    const { user, local, title, startLoader } = await newCourse()
    await learn(local, user, title, [2])
    cloud.write(`Words/English/${title}/broken`, [{ ...rowOf(2, words[2]), ID: null }, rowOf(20, ['ape', 'Affe'])])
    const loader = startLoader()
    await loader._downloadNewerVersions('English', title, { broken: { Number: 9 } }, 1)
    await loader._verifyContent('English', title)
    expect(await local.getProgress(user.getId(), 'English', title)).toHaveLength(1)
    expect((await local.getAllWords('English', title)).at(-1)).toMatchObject({ ID: 20, Word: 'ape' })
  })

  it('without a number is skipped, and the others are downloaded', async () => {
    const loader = (await newDevice('English', 'Beginner')).startLoader()
    const download = jest.spyOn(loader, '_downloadVersion').mockResolvedValue()
    const versions = { c: { Number: 3 }, broken: {} as WordsVersion, b: { Number: 2 } }
    await loader._downloadNewerVersions('English', 'Beginner', versions, 1)
    expect(download.mock.calls.map(([, , , name]) => name)).toEqual(['b', 'c'])
  })

  const [now, atRestart, later] = [0, 1, 2]
  const damage = () => new Response('x'.repeat(100))
  it.each([
    ['breaks off', 'at the next start', breakOff, atRestart],
    ['brings a damaged archive', 'at once', damage, now],
  ])('that %s leaves the words as they are, and the learner loads the whole course %s', async (_, __, harm, choice) => {
    const { user, alert, transfers, startLoader, words, version, answer } = await newCourse()
    const before = await words()
    transfers.change = (response, path) => (path.endsWith('changes-2.zip') ? harm() : response)
    answer(later)
    await startLoader().loadCoursesAndWords(user)
    expect([await version(), await words()]).toEqual([1, before])
    answer(choice)
    await startLoader().loadCoursesAndWords(user)
    if (choice === atRestart) {
      expect([await version(), await words()]).toEqual([undefined, before])
      await startLoader().loadCoursesAndWords(user)
    }
    expect([await version(), await words()]).toEqual([2, [...before.filter((word) => word !== 'fox'), 'bee']])
    expect(alert).toHaveBeenCalledTimes(2)
  })

  it('that fails to download twice is tried again without an alert', async () => {
    const { user, alert, transfers, startLoader, version } = await newCourse()
    let failures = 0
    transfers.change = (response, path) => (path.endsWith('changes-2.zip') && ++failures <= 2 ? breakOff() : response)
    await startLoader().loadCoursesAndWords(user)
    expect([await version(), alert.mock.calls]).toEqual([2, []])
  })

  it('that a full device can’t store is downloaded at a later start', async () => {
    const { user, alert, disk, startLoader, words, version } = await newCourse()
    const before = await words()
    disk.setFull(true)
    await startLoader().loadCoursesAndWords(user)
    expect([await version(), await words()]).toEqual([1, before])
    expect(alert.mock.calls.map(([title]) => title)).toEqual(['Storage almost full'])
    disk.setFull(false)
    await startLoader().loadCoursesAndWords(user)
    expect(await version()).toBe(2)
  })
})

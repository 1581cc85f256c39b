import { testCloud } from '#/backend/testing/testCloud'
import type { AlertButton } from '#/platform/alerts'

jest.mock('#/platform/credentials')
jest.mock('#/platform/alerts', () => ({ alert: jest.fn() }))
jest.mock('#/platform/keyValueStore', () => jest.requireActual('#/storage/deviceDouble'))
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
      import('#/storage/deviceDouble'),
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

it('a course comes whole from the catalogue to the device: its words first, then pictures and sounds', async () => {
  const { user, files, local, startLoader, words, version } = await newDevice('Deutsch', 'Beginner')
  const loader = startLoader()
  let atFirst: Promise<[number, boolean]> | undefined
  loader.addProgressAllWordsWatcher((share) => {
    if (share === 1) atFirst = Promise.all([words().then(({ length }) => length), files.exists('/Deutsch/Beginner')])
  })
  loader.tellNewContent = jest.fn()
  await loader.loadCoursesAndWords(user)
  expect(await atFirst).toEqual([372, false])
  // Screens are drawn again for its words and for its topics.
  await loader.loadCoursesAndWords(user)
  expect(loader.tellNewContent).toHaveBeenCalledTimes(2)

  const [hello] = await local.getAllWords('Deutsch', 'Beginner')
  expect(hello).toMatchObject({ Word: 'Hallo', Picture: '/Deutsch/Beginner/hello.png' })
  expect(await files.list('/Deutsch/Beginner')).toHaveLength(372 * 3)
  expect(await version()).toBe(3.7)
  expect(loader.hasError).toBe(false)
})

it('a transfer that breaks off anywhere is taken up again where it was', async () => {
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

it.each([
  ['is loaded anew when they have been replaced meanwhile', { isGone: (path: string) => path.startsWith('Images') }, 6],
  [
    'gets these alone when it couldn’t keep them',
    { change: (response: Response, path: string) => (path.startsWith('Images') ? breakOff() : response) },
    3,
  ],
])('a course that lacks packages %s', async (_, harm, count) => {
  const { user, files, transfers, startLoader, version } = await newDevice('English', 'Beginner')
  const unharmed = { ...transfers }
  Object.assign(transfers, harm)
  for (let start = 0; start < 2; start++) {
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

describe('a newer version', () => {
  async function newCourse() {
    const device = await newDevice('English', 'Pictures')
    await device.startLoader().loadCoursesAndWords(device.user)
    expect(await device.version()).toBe(1)
    /** The learner presses a button of the next alert. */
    const answer = (index: number) =>
      device.alert.mockImplementationOnce((_title, _message, buttons) => (buttons as AlertButton[])[index].onPress?.())
    return { ...device, answer }
  }

  it('brings new words, changes others and takes some away, also when another device has met the new ones', async () => {
    const { user, files, local, startLoader, words, version } = await newCourse()
    const progress = [2, 94, 97].map((WordID) => ({ ID: WordID, WordID, Phase: 4, Package: 1 }))
    const learnt = `DBUser${user.getId()}EnglishPictures`
    await local.databaseConnector.createTable(learnt, 'UserProgress', [])
    await local.databaseConnector.insertMultiple(learnt, 'UserProgress', progress)
    await startLoader().loadCoursesAndWords(user)
    expect(await version()).toBe(2)
    expect(await words()).toEqual(expect.arrayContaining(['bear', 'letter']))
    expect(await words()).not.toContain('pager')
    expect(await files.exists('/English/Pictures/letter.png')).toBe(true)
    const met = await local.getProgress(user.getId(), 'English', 'Pictures')
    expect(met.map((word) => [word.getWordId(), word.getWordPackage()])).toEqual([
      [2, 1],
      [94, 8],
    ])
  })

  const damage = () => new Response('x'.repeat(100))
  it.each([
    ['breaks off', breakOff],
    ['brings a damaged archive', damage],
  ])('that %s leaves the words as they are, and the learner chooses when to load again', async (_, harm) => {
    const { user, alert, transfers, startLoader, words, version, answer } = await newCourse()
    const before = await words()
    transfers.change = (response, path) => (path.endsWith('version-2.zip') ? harm() : response)
    const [now, atRestart, later] = [0, 1, 2]

    answer(later)
    await startLoader().loadCoursesAndWords(user)
    expect([await version(), await words()]).toEqual([1, before])
    answer(atRestart)
    await startLoader().loadCoursesAndWords(user)
    expect([await version(), await words()]).toEqual([undefined, before])
    await startLoader().loadCoursesAndWords(user)
    expect(await version()).toBe(1)
    answer(now)
    await startLoader().loadCoursesAndWords(user)
    expect([await version(), await words()]).toEqual([1, before])
    expect(alert).toHaveBeenCalledTimes(3)

    transfers.change = (response) => response
    await startLoader().loadCoursesAndWords(user)
    expect(await version()).toBe(2)
  })

  it('that the full phone can’t keep comes with a later start', async () => {
    const { user, disk, startLoader, words, version, answer } = await newCourse()
    const before = await words()
    answer(2)
    disk.setFull(true)
    await startLoader().loadCoursesAndWords(user)
    expect([await version(), await words()]).toEqual([1, before])
    disk.setFull(false)
    await startLoader().loadCoursesAndWords(user)
    expect(await version()).toBe(2)
  })
})

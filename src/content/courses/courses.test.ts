import { whileConnected } from '#/backend/database'
import { PromiseHelper } from '#/basics/PromiseHelper'
import { Logger } from '#/core/Logger'
import { UserModel } from '#/core/records/UserModel'
import { writeText } from '#/platform/files'
import { reset } from '#/storage/testing/deviceDouble'
import { ContentLoader } from '../ContentLoader'

jest.mock('#/platform/credentials')
jest.mock('#/platform/keyValueStore', () => jest.requireActual('#/storage/testing/deviceDouble'))
// Connected, unless a test says otherwise.
jest.mock('#/backend/database', () => ({ whileConnected: jest.fn((work: unknown) => work) }))

beforeEach(reset)

/** A learner whose cloud answers as given. */
async function makeLoader(cloud: object = {}, courses: [language: string, title: string][] = []) {
  const loader = new ContentLoader(new Logger())
  const { localDatabaseService: local } = loader
  const user = await local.createNewUser(UserModel.createFromObject({ FirebaseId: 'fid', Mail: '', Password: '' }))
  await local.createUserTablesWithoutUserLanguage(user)
  for (const course of courses) await local.addUserLanguage(user, ...course)
  loader.setUser(user)
  Object.assign(
    loader.firebaseDatabaseService,
    { getTopicsSince: async () => [], getSubtopicsSince: async () => [] },
    cloud,
  )
  return { loader, local, user, values: loader.asyncStorageService }
}

const offer = (title: string) => ({ language: 'English', title, items: 6, version: 1, available: ['de'] }) as never
const makeWords = (count = 6) =>
  Array.from({ length: count }, (_, index) => ({ ID: index + 1, Word: `word ${index}`, Phrase: '', Package: 1 }))

it.each([
  ['newer versions in rising order', { a: 3, b: 5, c: 4 }, ['a', 'c', 'b']],
  ['each number once, none without one', { a: 4, b: 4, c: undefined, d: 'new', e: '10', f: 9 }, ['a', 'f', 'e']],
  ['neither older versions nor `current`', { a: 1, b: 2, current: 7 }, []],
])('_downloadNewerVersions applies %s', async (_, numbers, expected) => {
  const { loader } = await makeLoader()
  const applied: string[] = []
  loader._downloadVersion = async (_language, _title, _version, name) => void applied.push(name)
  const versions = Object.entries(numbers).map(([name, number]) => [name, { Number: number }])
  await loader._downloadNewerVersions('English', 'B1', Object.fromEntries(versions), 2)
  expect(applied).toEqual(expected)
})

it.each([
  ['is removed, even if some version has no number', { current: { Number: 9 }, broken: {} }, [1, 2]],
  ['stays if it may belong to a newer version', { current: { Number: '9' }, newer: { Number: '10' } }, [1, 2, 3]],
])('a word that the downloaded course lacks %s', async (_, versions, expected) => {
  const { loader, local } = await makeLoader({ loadWordsVersions: async () => versions })
  await local.updateWords('English', 'B1', makeWords(3))
  await loader._removeWithdrawn('English', 'B1', makeWords(2))
  expect((await local.getAllWords('English', 'B1')).map(({ ID }) => ID)).toEqual(expected)
})

it('_verifyContent keeps the newest of duplicate words, and has a course without its files downloaded again', async () => {
  const { loader, local, user } = await makeLoader()
  await local.updateTargetLanguages([offer('B1')])
  const twins = [4, 9, 12].map((ID) => ({ ID, Word: 'bank', Phrase: 'The bank', Picture: '/English/B1/bank.png' }))
  const others = [20, 21, 22, 23, 24].map((ID) => ({ ID, Word: 'bank', Phrase: `${ID}` }))
  await local.updateWords('English', 'B1', [...twins, ...others])
  const learnt = `DBUser${user.getId()}EnglishB1`
  await local.databaseConnector.createTable(learnt, 'UserProgress', [])
  await local.databaseConnector.insertMultiple(learnt, 'UserProgress', [{ WordID: 4 }, { WordID: 12 }])
  const look = async () => [
    (await local.getAllWords('English', 'B1')).length,
    (await local.checkForWordsVersion('English', 'B1')).length,
  ]

  const draw = jest.spyOn(local, 'getNumberOfRandomWords')
  const bank = { ID: 12, Picture: '/English/B1/bank.png' }
  draw.mockResolvedValue([bank])
  await writeText('/English/B1/bank.png', 'picture')
  await local.updateWordsVersion('English', 'B1', 1)
  await loader._verifyContent('English', 'B1')
  expect(await look()).toEqual([6, 1])
  expect((await local.getProgress(user.getId(), 'English', 'B1')).map((word) => word.getWordId())).toEqual([12])

  draw.mockResolvedValue([bank, { ID: 20, Soundfile: '/English/B1/missing.mp3' }])
  await loader._verifyContent('English', 'B1')
  expect(await look()).toEqual([6, 0])
})

describe('the loading of all courses', () => {
  it.each([
    ['', {}],
    [', even while the course is downloaded again', { words: 'current' }],
  ])('lets users go on at once with the words they have, whatever the cloud does%s', async (_, packages) => {
    const { loader, local, user } = await makeLoader({}, [['English', 'B1']])
    await local.updateWords('English', 'B1', makeWords())
    await local.saveAvailableCoursePackages('English', 'B1', 'words', packages)
    const never = new Promise<never>(() => {})
    await new Promise<void>((resolve) => {
      loader.addProgressAllWordsWatcher((share) => share === 1 && resolve())
      void loader.loadCoursesAndWords(user, never)
    })
  })

  it('lets learners go on with the courses that they have, while another one has to wait for a connection', async () => {
    const { loader, local, user } = await makeLoader({}, [
      ['English', 'New'],
      ['English', 'B1'],
    ])
    await local.updateWords('English', 'B1', makeWords())
    jest.spyOn(PromiseHelper, 'withTimeout').mockResolvedValueOnce(undefined)
    await new Promise<void>((resolve) => {
      loader.addProgressAllWordsWatcher((share) => share === 1 && resolve())
      void loader.loadCoursesAndWords(user, new Promise<never>(() => {}))
    })
    expect(loader.hasError).toBe(false)
  })

  it.each([
    ['is missing in the cloud', async () => []],
    ['never arrives', () => new Promise<never>(() => {})],
  ])('downloads the others with pictures and sounds while one %s', async (_, lose) => {
    const cloud = {
      loadWords: async (_language: string, title: string) => (title === 'Gone' ? lose() : makeWords()),
      loadWordsCurrentVersion: async () => ({ Number: 1 }),
    }
    const { loader, local, user } = await makeLoader(cloud, [
      ['English', 'Gone'],
      ['English', 'B1'],
    ])
    await local.updateTargetLanguages([offer('Gone'), offer('B1')])
    jest.spyOn(PromiseHelper, 'withTimeout').mockResolvedValueOnce(undefined)
    const isComplete = new Promise<void>((resolve) =>
      loader.addProgressPerCourseWatcher('English', 'B1', (share) => share === 1 && resolve()),
    )
    await Promise.race([loader.loadCoursesAndWords(user), isComplete])
    expect(await local.checkForWordsVersion('English', 'B1')).toMatchObject([{ Version: 1 }])
    expect([loader.progressAllWords, loader.hasError]).toEqual([1, false])
  })

  it('calls onNewContent even if words arrive only at the second try', async () => {
    const loadWords = jest.fn(async () => makeWords()).mockRejectedValueOnce(new Error('silence'))
    const cloud = { loadWords, loadWordsCurrentVersion: async () => ({ Number: 1 }) }
    const { loader, local, user } = await makeLoader(cloud, [['English', 'B1']])
    await local.updateTargetLanguages([offer('B1')])
    const hasWords = jest.fn()
    loader.onNewContent = () => hasWords(local.hasWords('English', 'B1'))
    await loader.loadCoursesAndWords(user)
    expect(await hasWords.mock.lastCall?.[0]).toBe(true)
  })

  it.each([
    ['when the cloud has none', { loadWordsCurrentVersion: async () => null, loadWords: async () => [] }],
    ['without a connection', { loadWordsCurrentVersion: () => new Promise(() => {}), loadWords: async () => [] }],
  ])('reports an error to users without any words, %s', async (condition, cloud) => {
    const { loader, local, user } = await makeLoader(cloud, [['English', 'B1']])
    await local.updateTargetLanguages([offer('B1')])
    if (condition === 'without a connection')
      jest.mocked(whileConnected).mockRejectedValueOnce(new Error('no connection'))
    await new Promise<void>((resolve) => {
      loader.addErrorWatcher((hasError) => hasError && resolve())
      void loader.loadCoursesAndWords(user)
    })
    expect(loader.progressAllWords).toBeLessThan(1)
  })
})

it('pictures and sounds are downloaded at the next try when the list of packages couldn’t be read', async () => {
  const { loader, local } = await makeLoader()
  await local.saveAvailableCoursePackages('English', 'B1', 'images', { 1: 'pictures.zip' })
  const fetchArchive = jest.spyOn(loader, '_fetchArchive').mockResolvedValue()
  jest.spyOn(local, 'getDownloadablePackages').mockRejectedValueOnce(new Error('The storage is closing'))
  await expect(loader._downloadAssets('English', 'B1')).rejects.toThrow('closing')
  await loader._downloadAssets('English', 'B1')
  expect(fetchArchive).toHaveBeenCalledTimes(1)
})

it('topics withdrawn in the cloud are removed, and each sync asks only for newer ones', async () => {
  const topic = (id: string, lastModified: number, others = {}) => ({
    id,
    languageTitle: 'EnglishB1',
    lastModified,
    ...others,
  })
  let topics = [topic('a', 5), topic('b', 9)]
  const getTopicsSince = jest.fn(async () => topics)
  const { loader, local } = await makeLoader({ getTopicsSince })
  await loader.syncTopicsAndSubtopics('fid', ['EnglishB1'])
  topics = [topic('b', 12, { outdated: true })]
  await loader.syncTopicsAndSubtopics('fid', ['EnglishB1'])
  expect((await local.getTopics('EnglishB1')).map(({ id }) => id)).toEqual(['a'])
  topics = []
  for (const _ of [1, 2]) await loader.syncTopicsAndSubtopics('fid', ['EnglishB1'])
  expect(getTopicsSince.mock.calls).toEqual([0, 9, 12, 12].map((since) => [since, ['EnglishB1']]))
})

it('each start asks only for changed topics, but for all topics of a course that is new or was added again', async () => {
  const topics = [
    { id: 'a', languageTitle: 'EnglishB1', lastModified: 5 },
    { id: 'b', languageTitle: 'EnglishB2', lastModified: 9 },
  ]
  const getTopicsSince = jest.fn(async (since: number, keys: readonly string[]) =>
    topics.filter(({ languageTitle, lastModified }) => keys.includes(languageTitle) && lastModified > since),
  )
  const { loader, local, user } = await makeLoader({ getTopicsSince }, [
    ['English', 'B1'],
    ['English', '__fid__Personal'],
  ])
  const start = async () => {
    getTopicsSince.mockClear()
    const hasNews = await loader._loadTopicsAndSubtopicsForUserCourses(user)
    return [hasNews, ...getTopicsSince.mock.calls]
  }
  expect(await start()).toEqual([true, [0, ['EnglishB1']]])
  expect(await start()).toEqual([false, [5, ['EnglishB1']]])

  await loader.syncTopicsAndSubtopics('fid', ['EnglishB2'], 0)
  await local.addUserLanguage(user, 'English', 'B2')
  // New topics of the first course aren't skipped.
  topics.push({ id: 'c', languageTitle: 'EnglishB1', lastModified: 8 })
  expect(await start()).toEqual([true, [5, ['EnglishB1', 'EnglishB2']]])
  expect(await start()).toEqual([false, [9, ['EnglishB1', 'EnglishB2']]])

  // Another device takes the course away, and brings it back later.
  const second = (await local.getUserLanguages(user)).filter((course) => course.getTitle() === 'B2')
  const courses = jest.spyOn(local, 'getUserLanguages').mockResolvedValue(second)
  expect(await start()).toEqual([false, [9, ['EnglishB2']]])
  courses.mockRestore()
  expect(await start()).toEqual([true, [9, ['EnglishB2']], [0, ['EnglishB1']]])
})

it('milestones are stored once, and stay until newer ones are there', async () => {
  const milestone = (milestoneId: number) => ({
    ...{ milestoneId, sponsorId: 7, milestone: { type: 'PointsTotal', target: {} }, action: 'Ticker' },
    data: { title: {}, text: {}, image: '', trigger: [], calc: [], videoPath: '' },
  })
  const cloud = {
    getMilestonesSyncVersion: jest.fn(async () => 3),
    getMilestonesBySponsor: jest.fn(async () => [milestone(1)]),
    getMilestonesByCourse: async () => [],
  }
  const { loader, local } = await makeLoader(cloud, [['English', 'B1']])
  const ids = async () => (await local.getMilestones()).map((one) => one.getMilestoneId())
  await Promise.all([loader.loadMilestones(7), loader.loadMilestones(7)])
  expect(await ids()).toEqual([1])

  cloud.getMilestonesSyncVersion.mockResolvedValue(4)
  cloud.getMilestonesBySponsor.mockRejectedValueOnce(new Error('no connection'))
  await expect(loader.loadMilestones(7)).rejects.toThrow('no connection')
  expect(await ids()).toEqual([1])
  cloud.getMilestonesBySponsor.mockResolvedValue([milestone(2)])
  await loader.loadMilestones(7)
  expect(await ids()).toEqual([2])
})

it('addNewPersonalCourses adds each course of the dictionary extension once', async () => {
  const { loader, local, user } = await makeLoader({}, [['English', '__fid__Old']])
  const made = ['Old', 'New'].map((title) => ({ language: 'English', title }))
  jest.spyOn(loader.sharedStorageService, 'getPersonalCourses').mockResolvedValueOnce(made)
  expect([await loader.addNewPersonalCourses(user), await loader.addNewPersonalCourses(user)]).toEqual([true, false])
  expect((await local.getUserLanguages(user)).map((course) => course.getTitle())).toEqual(['__fid__Old', '__fid__New'])
})

it('personal words are downloaded again when their files are missing, as after a restore from a backup', async () => {
  const asked: number[] = []
  const title = '__fid__Personal'
  const syncDictionary = async () => {
    asked.push(await values.getLastDictionaryUpdate('fid', 'English', title))
    return false
  }
  const { loader, user, values } = await makeLoader({ syncDictionary }, [['English', title]])
  const start = async () => {
    await values.setLastDictionaryUpdate('fid', 'English', title, 9)
    await loader.loadCoursesAndWords(user)
  }
  await start()
  const shared = loader.sharedStorageService
  await shared.addMediaFileToDownload('fid', 'English', title, 'verbaroImage', [{ name: 'fig' }])
  await start()
  await shared.clearMediaFilesToDownload('fid', 'English', title, 'verbaroImage')
  await writeText(`/English/${title}/fig.png`, 'picture')
  await start()
  expect(asked).toEqual([0, 9, 9])
})

it('loadChallengeQuizData downloads a quiz and its files once', async () => {
  const loadWords = jest.fn(async () => [{ ID: 1, Word: 'one', Picture: 'one.png' }])
  const { loader, local } = await makeLoader({ loadWords })
  const fetchFile = jest.spyOn(loader.firebaseStorageService, 'downloadAssetIfNotAvailable').mockResolvedValue()
  await loader.loadChallengeQuizData('challenge', 'post')
  await loader.loadChallengeQuizData('challenge', 'post')
  expect(loadWords).toHaveBeenCalledTimes(1)
  expect(fetchFile.mock.calls).toEqual([['/challenge/post/one.png', 'Challenges/challenge/post/one.png']])
  expect(await local.getAllWords('challenge', 'post')).toMatchObject([{ Picture: '/challenge/post/one.png' }])
})

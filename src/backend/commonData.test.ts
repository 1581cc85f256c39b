import { silentLogger, testCloud } from './testing/testCloud'

jest.mock('#/platform/credentials')

const cloud = testCloud()

async function makeService() {
  const { FirebaseDatabaseService, UserModel } = await cloud.device()
  return new FirebaseDatabaseService(new UserModel(), silentLogger())
}

it('getTopicsSince finds the changed topics of any number of courses, ten courses in a request', async () => {
  const service = await makeService()
  const { fetch } = globalThis
  const request = jest.fn(fetch)
  globalThis.fetch = request
  const keys = ['DeutschBeginner', ...Array.from({ length: 23 }, (_, index) => `Other${index}`), 'EnglishPictures']
  const topics = await service.getTopicsSince(0, keys)
  globalThis.fetch = fetch
  expect(new Set(topics.map(({ languageTitle }) => languageTitle))).toEqual(
    new Set(['DeutschBeginner', 'EnglishPictures']),
  )
  expect(request).toHaveBeenCalledTimes(3)
  expect(keys).toHaveLength(25)
  const newest = Math.max(...topics.map(({ lastModified }) => lastModified))
  expect(await service.getTopicsSince(newest, keys)).toEqual([])
  expect(await service.getSubtopicsSince(0, [])).toEqual([])
})

it('getLanguageTests returns fields by their stored names, and getTargetLanguagesTopics no `Version`', async () => {
  const service = await makeService()
  expect((await service.getLanguageTests())[0]).toMatchObject({ Language: 'English', Title: 'Testing', Duration: 60 })
  expect(await service.getTargetLanguagesTopics()).not.toHaveProperty('Version')
})

it('getSponsors returns lists without gaps when entries were deleted in the cloud', async () => {
  const sponsor = { SponsorID: 7, Countries: { 1: 'de', 2: 'at' }, CoursesV2: { 3: { Title: 'A' } }, Name: { de: 'B' } }
  cloud.write('Communities', { 7: sponsor })
  const sponsors = await (await makeService()).getSponsors()
  expect(sponsors).toEqual({ 7: { ...sponsor, Countries: ['de', 'at'], CoursesV2: [{ Title: 'A' }] } })
})

const words = (...ids: number[]) => Object.fromEntries(ids.map((ID) => [ID, { ID }]))
it.each([
  ['the words of the file', words(1, 2, 3, 4, 5), words(9), [1, 2, 3, 4, 5]],
  ['the database’s words when the file has fewer than five', words(1, 2, 3, 4), words(6, 7), [6, 7]],
  ['the words of a short file when the database has none', words(1, 2), null, [1, 2]],
  ['a list without its gaps', null, [null, { ID: 1 }, null, { ID: 3 }], [1, 3]],
  ['only words with an ID', null, [{ ID: 1 }, { Word: 'cat' }, { ID: 3 }, { ID: '' }], [1, 3]],
  ['an empty list when there are no words', null, null, []],
])('loadWords returns %s', async (_, file, stored, expected) => {
  const service = await makeService()
  const { FirebaseStorageService } = await import('./FirebaseStorageService')
  jest.spyOn(FirebaseStorageService.prototype, 'downloadJson').mockResolvedValue(file)
  Object.assign(service.logger, { logBreadcrump: jest.fn(), logWarning: jest.fn() })
  Object.assign(service.firebaseConnector, {
    getWordsFilePath: async () => (file ? 'words.json' : null),
    loadWords: async () => stored,
  })
  expect((await service.loadWords('English', 'B1', 'current')).map(({ ID }) => ID)).toEqual(expected)
})

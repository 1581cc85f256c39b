import { exists, readText } from '#/platform/files'
import { FirebaseStorageService } from './FirebaseStorageService'
import { getDownloadURL, getMetadata } from './sdk'

jest.mock('#/platform/files')
jest.unmock('./connectionCheck')

const notFound = Object.assign(new Error('missing'), { code: 'storage/object-not-found' })
const mockObjects = new Map<string, string>()
const mockFailures: unknown[] = []
const mockFind = (path: string) => {
  const failure = mockFailures.shift()
  if (failure) throw failure
  const content = mockObjects.get(path.replace(/^\//, ''))
  if (content === undefined) throw notFound
  return content
}
jest.mock('./sdk', () => ({
  fileRef: (_files: unknown, path: string) => path,
  getMetadata: jest.fn(async (path: string) => ({ size: mockFind(path).length })),
  getDownloadURL: jest.fn(async (path: string) => `https://cloud.test/${encodeURIComponent(mockFind(path) && path)}`),
}))

/** What arrives of a file; a test can cut it off. */
const transfer = jest.fn((content: string) => content)
const requested = jest.fn()

const storage = new FirebaseStorageService()

beforeEach(() => {
  jest.useFakeTimers({ doNotFake: ['queueMicrotask', 'nextTick', 'setImmediate'] })
  mockObjects.clear()
  mockFailures.length = 0
  requested.mockReset()
  Object.assign(globalThis, {
    fetch: async (url: string) => {
      requested(url)
      if (url.includes('/askPolly?')) mockObjects.set('pollyAudio/fr/Ça va?.mp3', 'sound')
      const path = decodeURIComponent(url.replace('https://cloud.test/', '')).replace(/^\//, '')
      return new Response(transfer(mockObjects.get(path) ?? ''))
    },
  })
})
afterEach(() => jest.useRealTimers())

it('a picture is stored only when all of it has arrived, and then never downloaded again', async () => {
  mockObjects.set('Images/a/b.png', 'a picture')
  transfer.mockReturnValueOnce('a pict')
  await storage.downloadFileIfNotAvailable('Images/a/b.png')
  expect(await exists('/targetLanguagesNew/Images/a/b.png')).toBe(false)

  await storage.downloadFileIfNotAvailable('Images/a/b.png')
  expect(await readText('/targetLanguagesNew/Images/a/b.png')).toBe('a picture')
  mockObjects.clear()
  await storage.downloadFileIfNotAvailable('Images/a/b.png')
  expect(requested).toHaveBeenCalledTimes(2)
})

it('downloadFile fails when the file’s address doesn’t come within 30 seconds, even if the connection works', async () => {
  jest.mocked(getDownloadURL).mockReturnValueOnce(new Promise(() => {}))
  const failed = jest.fn()
  storage.downloadFile('Images/a/b.png', '/b.png').catch(failed)
  await jest.advanceTimersByTimeAsync(31_000)
  expect(failed).toHaveBeenCalled()
})

it.each([
  ['returns nothing for a missing file, without a retry', [notFound], 1, undefined],
  ['retries until the fourth attempt brings an answer', ['offline', 'offline', 'offline'], 4, { size: 4 }],
  ['returns nothing after four failed attempts', ['offline', 'offline', 'offline', 'offline', 'offline'], 4, undefined],
])('getMetadata %s', async (_, failures, attempts, result) => {
  mockObjects.set('file', 'text')
  mockFailures.push(...failures)
  jest.mocked(getMetadata).mockClear()
  const metadata = storage.getMetadata('file')
  await jest.advanceTimersByTimeAsync(1500)
  expect(await metadata).toEqual(result)
  expect(getMetadata).toHaveBeenCalledTimes(attempts)
})

it('audio lets the cloud create a sound that doesn’t exist yet, and downloads it', async () => {
  const path = await storage.audio('fr', 'French', 'temp', 'Ça va?', false, false, 1234)
  expect(path).toBe('/French/temp/ava1234.mp3')
  expect(await readText(path as string)).toBe('sound')
  expect(requested.mock.calls.map(([url]) => url)).toEqual([
    expect.stringMatching(/\/askPolly\?word=%C3%87a%20va%3F&lang=fr&sex=w$/),
    expect.stringContaining('pollyAudio'),
  ])
})

it('downloadJson reads several files at once without mixing them up', async () => {
  for (const name of ['a', 'b']) mockObjects.set(name, JSON.stringify({ name }))
  expect(await Promise.all(['a', 'b'].map((name) => storage.downloadJson(name)))).toEqual([
    { name: 'a' },
    { name: 'b' },
  ])
  await expect(storage.downloadJson('c')).rejects.toBe(notFound)
})

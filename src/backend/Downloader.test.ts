import { writeBytes } from '#/platform/files'
import { unzip } from '#/platform/zip'
import { Downloader } from './Downloader'

jest.mock('#/platform/files')
jest.mock('#/platform/zip', () => ({ unzip: jest.fn() }))

/** A downloader whose downloads end when the test says so. */
function slowDownloader() {
  const downloader = new Downloader()
  const running: { path: string; end(): void; fail(): void }[] = []
  jest
    .spyOn(downloader.firebaseStorageService, 'downloadFile')
    .mockImplementation(
      (path) => new Promise((resolve, reject) => running.push({ path, end: resolve, fail: () => reject(new Error()) })),
    )
  return { downloader, running }
}

describe('with three downloads under way', () => {
  beforeEach(() => jest.useFakeTimers())
  afterEach(() => jest.useRealTimers())

  it('the fourth takes the place of one that fails', async () => {
    const { downloader, running } = slowDownloader()
    const downloads = ['a', 'b', 'c', 'd'].map((path) => downloader.downloadFile(path, path))
    expect(running.map(({ path }) => path)).toEqual(['a', 'b', 'c'])
    running[1].fail()
    await expect(downloads[1]).rejects.toThrow()
    await jest.advanceTimersByTimeAsync(1100)
    expect(running.map(({ path }) => path)).toEqual(['a', 'b', 'c', 'd'])
    for (const { end } of running) end()
    await Promise.all([downloads[0], downloads[2], downloads[3]])
    expect(downloader.parallelDownloads).toBe(0)
  })

  it('the fourth gives up after three waits', async () => {
    const { downloader } = slowDownloader()
    for (const path of ['a', 'b', 'c']) void downloader.downloadFile(path, path)
    const late = expect(downloader.downloadFile('d', 'd')).rejects.toBe('Too many parallel downloads for too long')
    await jest.advanceTimersByTimeAsync(3300)
    await late
  })
})

it('a picture is downloaded once for all callers, and again only after a failure', async () => {
  const downloader = new Downloader()
  const storage = downloader.firebaseStorageService
  jest.spyOn(storage, 'getFileSize').mockResolvedValue(1)
  const download = jest.spyOn(storage, 'downloadFile').mockResolvedValueOnce()
  await downloader.downloadFileIfAvailable('a.png')
  download.mockImplementation((_, local) => writeBytes(local, new Uint8Array(1)))
  await Promise.all([downloader.downloadFileIfAvailable('a.png'), downloader.downloadFileIfAvailable('a.png')])
  await downloader.downloadFileIfAvailable('a.png')
  expect(download).toHaveBeenCalledTimes(2)
})

it('simultaneous requests for a jersey share one download, and a request after its failure starts another', async () => {
  const { downloader, running } = slowDownloader()
  const fetch = () => downloader.downloadTrikot('/SponsorTrikots', 'x.png', 'Small')
  const both = Promise.allSettled([fetch(), fetch()])
  running[0].fail()
  expect((await both).map(({ status }) => status)).toEqual(['rejected', 'rejected'])
  const again = fetch()
  running[1].end()
  await again
  expect(running).toHaveLength(2)
})

it.each([
  ['Large', 'Images/SponsorTrikots/x.png', '/SponsorTrikotsLarge/x.png'],
  ['Small', 'Images/SponsorTrikotsSmall/x.png', '/SponsorTrikotsSmall/x.png'],
])('downloadTrikot downloads a jersey in the size %s', async (size, storagePath, localPath) => {
  const { downloader, running } = slowDownloader()
  const download = downloader.downloadTrikot('/SponsorTrikots', 'x.png', size)
  running[0].end()
  await download
  expect(downloader.firebaseStorageService.downloadFile).toHaveBeenCalledWith(storagePath, localPath)
})

it('downloadTestingContent downloads packages up to the first missing one, and doesn’t unzip empty ones', async () => {
  const stored = [
    'Images/English/Packages/B1/B1-1.zip',
    'Images/English/Packages/B1/B1-2.zip',
    'Sounds/English/Packages/B1/B1-1.zip',
  ]
  const downloader = new Downloader()
  const storage = downloader.firebaseStorageService
  jest
    .spyOn(storage, 'getMetadata')
    .mockImplementation(async (path) => (stored.includes(path) ? ({} as never) : undefined))
  const download = jest
    .spyOn(storage, 'downloadFile')
    .mockImplementation((path, local) => writeBytes(local, new Uint8Array(path.endsWith('2.zip') ? 22 : 51)))
  await downloader.downloadTestingContent('English', 'B1', 'B1-')
  expect(download.mock.calls.map(([path]) => path)).toEqual(stored)
  expect(jest.mocked(unzip).mock.calls.map(([, folder]) => folder)).toEqual(['/English/B1', '/English/B1'])
})

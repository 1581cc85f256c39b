import { act, render, screen } from '@testing-library/react-native'
import { Image } from 'react-native'
import { StoreContext } from '#/core/useStore'
import { testStore } from '../testing/testStore'
import { ProfilePicture } from './ProfilePicture'

const mockFiles = new Set<string>()
const mockEntries = new Map<string, unknown>()
let mockPhotoOf: string | undefined
let mockSize = 50_000
/** Keeps the cloud's answer waiting. */
let mockAnswer: Promise<undefined> | undefined
/** The cloud tells nothing of its files. */
let mockIsSilent = false
/** As a JPEG begins: what it may tell of itself, and its height and width. */
const jpegOf = (height: number, width: number) =>
  new Uint8Array([0xff, 0xd8, 0xff, 0xe0, 0, 4, 0, 0, 0xff, 0xc0, 0, 17, 8, height >> 8, height, width >> 8, width, 3])
let mockPhoto = jpegOf(400, 300)
jest.mock('#/platform/device', () => ({}))
jest.mock('#/platform/files', () => ({
  exists: async (path: string) => mockFiles.has(path),
  remove: async (path: string) => void mockFiles.delete(path),
  addressOf: (path: string) => path,
  readBytes: async () => mockPhoto,
}))
jest.mock('#/storage/AsyncStorageService', () => ({
  AsyncStorageService: class {
    getItem = async (key: string) => mockEntries.get(key) ?? null
    setItem = async (key: string, value: unknown) => void mockEntries.set(key, value)
    getSponsorTrikots = async () => ({ 8: { m: [], w: ['own.png'] } })
  },
}))
jest.mock('#/backend/FirebaseStorageService', () => ({
  FirebaseStorageService: class {
    getMetadata = async () => (await mockAnswer) ?? (mockPhotoOf && { timeCreated: mockPhotoOf, size: mockSize })
    fileExists = async () => mockIsSilent || !!mockPhotoOf
  },
}))

const download = jest.fn(async (_: string, path: string) => void mockFiles.add(path))
let isBlocking = false
const store = testStore({
  user: { getFirebaseId: () => 'me' },
  sponsor: { getSponsorID: () => 8, isBlockingSponsors: () => isBlocking },
  downloader: {
    downloadFile: download,
    downloadTrikot: (folder: string, file: string, size: string) => download(file, `${folder}${size}/${file}`),
  },
  logger: { logWarning: jest.fn() },
})

async function pictureOf(firebaseUserId: string) {
  render(
    <StoreContext value={store}>
      <ProfilePicture firebaseUserId={firebaseUserId} character="red.png" size={60} />
    </StoreContext>,
  )
  await act(async () => {})
  const { source, resizeMode } = screen.UNSAFE_getByType(Image).props
  return [source.uri ?? source, resizeMode]
}

beforeEach(() => {
  mockFiles.clear()
  mockEntries.clear()
  mockPhotoOf = undefined
  isBlocking = false
  download.mockClear()
})

test('a photo is fetched once, and again when there is a newer one or the device has lost it', async () => {
  const jersey = 'SponsorTrikotsLarge/red.png'
  mockFiles.add(jersey)
  mockPhotoOf = '2021-05-03T10:15:30.123Z'
  const first = 'Users/mara20210503T101530123Z.jpg'
  expect(await pictureOf('mara')).toEqual([first, 'cover'])
  expect(await pictureOf('mara')).toEqual([first, 'cover'])
  expect(download).toHaveBeenCalledTimes(1)
  mockFiles.delete(first)
  expect(await pictureOf('mara')).toEqual([first, 'cover'])
  expect(download).toHaveBeenCalledTimes(2)

  mockPhotoOf = '2022-01-01T00:00:00.000Z'
  expect(await pictureOf('mara')).toEqual(['Users/mara20220101T000000000Z.jpg', 'cover'])
  expect([...mockFiles]).toEqual([jersey, 'Users/mara20220101T000000000Z.jpg'])

  // Without a connection, it is the one that the device has.
  mockPhotoOf = undefined
  store.isConnected = false
  expect(await pictureOf('mara')).toEqual(['Users/mara20220101T000000000Z.jpg', 'cover'])
  store.isConnected = true
})

test.each([
  ['mara', false, 'red.png'],
  ['mara', true, 'own.png'],
  ['me', true, 'red.png'],
])('without a photo, %s wears a jersey (sponsor hides those of others: %s)', async (id, hides, file) => {
  isBlocking = hides
  expect(await pictureOf(id)).toEqual([`SponsorTrikotsLarge/${file}`, 'contain'])
  expect(mockEntries.size).toBe(0)
})

test('the stored photo, or else the jersey, shows while the cloud is asked for a newer photo', async () => {
  mockAnswer = new Promise(() => {})
  expect(await pictureOf('mara')).toEqual(['SponsorTrikotsLarge/red.png', 'contain'])
  mockEntries.set('mara', '1')
  mockFiles.add('Users/mara1.jpg')
  expect(await pictureOf('mara')).toEqual(['Users/mara1.jpg', 'cover'])
  mockAnswer = undefined
})

test.each([
  ['the stored photo stays when the cloud can’t be asked', true, ['Users/mara1.jpg', 'cover']],
  ['the jersey replaces a photo that was removed', false, ['SponsorTrikotsLarge/red.png', 'contain']],
])('%s', async (_, isSilent, picture) => {
  mockEntries.set('mara', '1')
  mockFiles.add('Users/mara1.jpg')
  mockIsSilent = isSilent
  expect(await pictureOf('mara')).toEqual(picture)
  mockIsSilent = false
})

test('a jersey is downloaded again if there was no free download slot', async () => {
  download.mockRejectedValueOnce('Too many parallel downloads for too long')
  expect(await pictureOf('mara')).toEqual(['SponsorTrikotsLarge/red.png', 'contain'])
})

test('a photo that is too large isn’t downloaded', async () => {
  mockPhotoOf = '2021-05-03T10:15:30.123Z'
  mockSize = 60_000_000
  expect(await pictureOf('mara')).toEqual(['SponsorTrikotsLarge/red.png', 'contain'])
  expect(download).not.toHaveBeenCalledWith(expect.stringContaining('Users/'), expect.anything())
  mockSize = 50_000
})

test.each([
  ['a photo with more pixels than fit into memory', jpegOf(23_000, 23_000)],
  ['a file that is no photo', new TextEncoder().encode('\x89PNG and so on')],
])('the jersey shows instead of %s', async (_, file) => {
  mockPhotoOf = '2021-05-03T10:15:30.123Z'
  mockPhoto = file
  expect(await pictureOf('mara')).toEqual(['SponsorTrikotsLarge/red.png', 'contain'])
  store.isConnected = false
  expect(await pictureOf('mara')).toEqual(['SponsorTrikotsLarge/red.png', 'contain'])
  store.isConnected = true
  mockPhoto = jpegOf(400, 300)
})

test('the app’s own picture shows if neither the photo nor the jersey can be downloaded', async () => {
  mockPhotoOf = '2021-05-03T10:15:30.123Z'
  download.mockRejectedValue(new Error('offline'))
  const [source] = await pictureOf('mara')
  expect(source).toEqual(require('../../../assets/img/trikot-m-1.png'))
})

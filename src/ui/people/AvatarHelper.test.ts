import type { Logger } from '#/core/Logger'
import { AvatarHelper } from './AvatarHelper'
import { ProfilePictureHelper } from './ProfilePictureHelper'

let mockStored: { lists: unknown; sponsors: unknown }
jest.mock('#/storage/AsyncStorageService', () => ({
  AsyncStorageService: class {
    getSponsorTrikots = async () => mockStored.lists
    getSponsors = async () => mockStored.sponsors
  },
}))
jest.mock('#/platform/files', () => ({}))
jest.mock('#/platform/device', () => ({}))

const OPEN = 7
const BLOCKING = 8
beforeEach(() => {
  mockStored = {
    lists: {
      0: { m: ['neutral-m-0.png'], w: ['neutral-w-0.png', 'neutral-w-1.png'] },
      12: { m: ['a.png'], w: ['b.png', 'c.png', 'd.png'] },
      [BLOCKING]: { m: [], w: ['own.png'] },
    },
    sponsors: { [OPEN]: {}, [BLOCKING]: { BlockingSponsors: true } },
  }
})

test.each([
  [null, OPEN, 'trikot-m-1.png'],
  [3, OPEN, 'trikot-m-4.png'],
  ['10', OPEN, 'trikot-w-4.png'],
  [11, OPEN, 'trikot-m-1.png'],
  ['12-w-1', OPEN, 'c.png'],
  ['12-w-1-9', OPEN, 'c.png'],
  ['12-w-99', OPEN, 'trikot-m-1.png'],
  ['12-w-01', OPEN, 'trikot-m-1.png'],
  ['12-w-length', OPEN, 'trikot-m-1.png'],
  ['12-x-0', OPEN, 'trikot-m-1.png'],
  ['13-w-0', OPEN, 'trikot-m-1.png'],
  ['12-w-1', BLOCKING, 'neutral-w-1.png'],
  ['12-w-2', BLOCKING, 'trikot-m-1.png'],
  ['8-w-0', BLOCKING, 'own.png'],
  ['12-w-1', -1, 'trikot-m-1.png'],
  ['any.png', -1, 'any.png'],
  ['Füchse (blau).png', OPEN, 'Füchse (blau).png'],
  ['../../secret.png', OPEN, 'trikot-m-1.png'],
])('avatar %s shows users of sponsor %i the jersey %s', async (character, sponsorId, file) => {
  expect(await AvatarHelper.getTrikotFile(character, sponsorId)).toBe(file)
})

test('a jersey’s file leads back to its code, and a sponsor without jerseys has the default avatar', async () => {
  const logger = { logWarning: jest.fn() } as unknown as Logger
  expect(await AvatarHelper.getSponsorCharacterFromSource(12, 'w', 'd.png', logger)).toBe('12-w-2')
  expect(await AvatarHelper.getSponsorCharacterFromSource(12, 'm', 'd.png', logger)).toBeUndefined()
  expect(await ProfilePictureHelper.getRandomAvatarFromOwnSponsor(BLOCKING)).toBe('own.png')
  expect(await ProfilePictureHelper.getRandomAvatarFromOwnSponsor(13)).toBe('114-w-3')
})

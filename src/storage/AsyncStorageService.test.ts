import { AsyncStorageService } from './AsyncStorageService'
import { entries, setFull } from './testing/deviceDouble'

jest.mock('#/platform/keyValueStore', () => jest.requireActual('./testing/deviceDouble'))

const service = new AsyncStorageService()

beforeEach(() => {
  entries.clear()
  setFull(false)
})

test('entries lie under their keys as JSON, and missing ones read as their defaults', async () => {
  expect(await service.getUrgentSyncVersion()).toBe(0)
  expect(await service.getLocales()).toBeNull()
  expect(await service.getIsFirstRepetition(3)).toBe(true)
  expect(await service.getLastActivatedItemForTopic(3, 'EnglishBasic')).toBe('-1')
  await service.setChallengePointsForVideo(3, 'c1', 'v2', 40)
  await service.setIsFirstRepetition(false, 3)
  await service.setActiveChallengeId(3, 'c1')
  await service.setOptinPopupShown(1700, 'fid')
  await service.setSponsorsVersion(5)
  await service.setSponsors({ 1: { SponsorID: 1 } })
  expect(Object.fromEntries(entries)).toEqual({
    challengeVideoPoints3c1v2: '40',
    isFirstRepetition3: 'false',
    ACTIVE_CHALLENGE_ID3: 'c1',
    optinPopupShownfid: '1700',
    'sponsors.versionNumber': '5',
    'sponsors.sponsors.5': '{"1":{"SponsorID":1}}',
  })
  expect(await service.getActiveChallengeId(3)).toBe('c1')
  expect(await service.getOptinPopupShown('fid')).toBe('1700')
  expect(await service.getSponsors()).toEqual({ 1: { SponsorID: 1 } })
  entries.set('sponsors.versionNumber', '"6"')
  expect(await service.getSponsorsVersion()).toBe(6)
  expect(await service.getSponsors()).toBeNull()
})

test('the language index for a restart and the flags of popups are returned only once', async () => {
  await service.saveLanguageIndexForRestart(4)
  await service.setShowOptInPopup(true)
  expect(await Promise.all([1, 2].map(() => service.getLanguageIndexAfterRestart()))).toEqual([4, -1])
  expect([await service.getShowOptInPopup(), await service.getShowOptInPopup()]).toEqual([true, false])
  await service.setShowStickerPopUp('fid', 2)
  expect(await Promise.all([2, 3, 3].map((count) => service.getShowStickerPopUp('fid', count)))).toEqual([
    false,
    true,
    false,
  ])
})

test('simultaneous changes of subtopic progress are all kept, even under names such as `constructor`', async () => {
  const subtopics = ['constructor', 'toString', 'a', 'b']
  expect(await service.getUserSubtopicProgress(1, 'constructor')).toBe(0)
  await Promise.all(subtopics.map((subtopic, index) => service.setUserSubtopicProgress(1, subtopic, index + 1)))
  expect(await Promise.all(subtopics.map((subtopic) => service.getUserSubtopicProgress(1, subtopic)))).toEqual([
    1, 2, 3, 4,
  ])
  await service.mergeSubtopicProgress(1, { constructor: 5, toString: 1, c: 3 } as never)
  expect(JSON.parse(entries.get('subtopicProgress1') ?? '')).toEqual({ constructor: 5, toString: 2, a: 3, b: 4, c: 3 })
})

test('getHighestActivatedTopic still returns the highest topic when a lower one is activated later', async () => {
  await service.setLastActivatedItemForTopic(1, 'EnglishBasic', 'B Food', 7)
  await service.setLastActivatedItemForTopic(1, 'EnglishBasic', 'A Home', 8)
  await service.setLastActivatedItemForTopic(1, 'EnglishBasic', undefined, 9)
  expect(await service.getHighestActivatedTopic(1, 'EnglishBasic')).toBe('B Food')
  expect(await service.getLastActivatedItemForTopic(1, 'EnglishBasic', 'A Home')).toBe('8')
  expect(await service.getLastActivatedItemForTopic(1, 'EnglishBasic', '')).toBe('9')
})

test('flags call `ifSet` or `ifNotSet`', async () => {
  const check = () =>
    new Promise((resolve) =>
      service.notFirstDuzuDuver(
        'bot',
        () => resolve('set'),
        () => resolve('not set'),
      ),
    )
  expect(await check()).toBe('not set')
  service.setNotFirstDuzuDuver('bot', true) // nobody waits for it
  expect(await check()).toBe('set')
})

test('setters reject when the disk is full', async () => {
  setFull(true)
  await expect(service.setLocales({})).rejects.toThrow('disk full')
  await expect(service.setNotifications([])).rejects.toThrow('disk full')
  service.setNotifications([])
  await expect(service.setUserSubtopicProgress(1, 'a', 1)).rejects.toThrow('disk full')
})

import { AppConfig } from '#/core/AppConfig'
import { makeStore, makeUser } from '#/core/testing/makeStore'
import { alert } from '#/platform/alerts'
import { freeSpace } from '#/platform/files'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { getCurrentLocale } from '#/texts/texts'
import { applyLinkedSponsorColor, checkLanguageRestart, prepareDevice } from './startSteps'

jest.mock('#/platform/alerts', () => ({ alert: jest.fn() }))
jest.mock('#/platform/files', () => ({ freeSpace: jest.fn() }))

jest.useFakeTimers()

const entries = new AsyncStorageService()

test.each([
  ['nothing', 200_000_000, AppConfig.VERSION_NUMBER, 0],
  ['too little space', 199_999_999, AppConfig.VERSION_NUMBER, 1],
  ['an app that is too old', 200_000_000, AppConfig.VERSION_NUMBER + 1, 1],
])('prepareDevice warns the user of %s', async (_, space, minimum, alerts) => {
  jest.mocked(alert).mockClear()
  jest.mocked(freeSpace).mockResolvedValue(space)
  await entries.setMinVersionNumber(minimum)
  await prepareDevice(makeStore().store)
  expect(alert).toHaveBeenCalledTimes(alerts)
})

test('a sponsor’s link sets the app’s colour for new users, if the sponsor is known', async () => {
  await entries.setSponsors({ 7: { PrimaryColor: '#123456' } }, 1)
  await entries.setSponsorsVersion(1)
  const { store } = makeStore()
  expect(await applyLinkedSponsorColor(store)).toBeUndefined()
  store.branchParameters.sponsorId = '8'
  expect(await applyLinkedSponsorColor(store)).toBeUndefined()
  store.branchParameters.sponsorId = '7'
  expect(await applyLinkedSponsorColor(store)).toBe('#123456')
  expect(store.colorPrimary).toBe('#123456')
  // A company's people invite friends, too.
  await entries.setSponsors({ 100001: { PrimaryColor: '#654321' } }, 1)
  store.branchParameters.sponsorId = '100001'
  expect(await applyLinkedSponsorColor(store)).toBeUndefined()

  await store.setUser(makeUser(1))
  store.setPrimaryColorToDefault()
  expect(await applyLinkedSponsorColor(store)).toBeUndefined()
  expect(store.colorPrimary).toBe(AppConfig.PRIMARY_COLOR)
})

test('the language that restarted the app is applied once', async () => {
  await entries.setItem('langkeyforrestart', 'de')
  await checkLanguageRestart()
  expect(getCurrentLocale()).toBe('de')
  expect(await entries.keyExists('langkeyforrestart')).toBe(false)
})

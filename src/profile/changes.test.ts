import { Linking } from 'react-native'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { SponsorModel } from '#/core/records/SponsorModel'
import { makeStore as makeTestStore } from '#/core/testing/makeStore'
import { translateOwnWords } from '#/dictionary/ownTranslations'
import { VerbaroService } from '#/dictionary/VerbaroService'
import { saveWithPermission } from '#/notifications/askForNotifications'
import { alert } from '#/platform/alerts'
import { hasPermission, requestPermission } from '#/platform/notifications'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService, makeUser, service } from '#/storage/testing/testService'
import { getCurrentLocale, t } from '#/texts/texts'
import { changeProfile } from './changeProfile'
import { selectDisplayLang } from './language/selectDisplayLang'
import { chooseSponsor } from './sponsor/sponsorChoice'

jest.mock('#/backend/FirebaseDatabaseService')
jest.mock('#/platform/alerts', () => ({ alert: jest.fn() }))

async function makeStore(fields: object, syncUser: () => Promise<void> = async () => {}) {
  const { store } = makeTestStore({ cloud: { syncUser } })
  await store.setUser(await service.createNewUser(makeUser(0, { OnboardingCompleted: true, ...fields })))

  return store
}

test('changeProfile stores a new name on the device without waiting for the cloud', async () => {
  const send = jest.fn(() => new Promise<void>(() => {}))
  const store = await makeStore({ FirebaseId: 'anna', Name: 'Anna' }, send)
  await changeProfile(store, (user) => user.setName('Ann'))
  expect([store.user.getName(), (await service.getUser(store.user.getId())).getName()]).toEqual(['Ann', 'Ann'])
  await new Promise((resolve) => setTimeout(resolve))
  expect(send).toHaveBeenCalledTimes(1)
})

test.each([
  ['12-w-2', 'm', '7-w-2'],
  ['12-w-5', 'm', '7-w-0'],
  ['team-blue.png', 'w', '7-w-0'],
  ['team-blue.png', 'm', '7-m-0'],
])('choosing a new sponsor turns the jersey %s (%s) into %s', async (before, gender, after) => {
  const files = { m: ['a', 'b', 'c'], w: ['d', 'e', 'f'] }
  jest.spyOn(AsyncStorageService.prototype, 'getSponsorTrikots').mockResolvedValue({ 7: files })
  const store = await makeStore({ Character: before, Gender: gender })
  await chooseSponsor(store, SponsorModel.createFromObject({ SponsorID: 7 }, 'en'))
  expect((await service.getUser(store.user.getId())).getCharacter()).toBe(after)
})

test('the app keeps its language if the chosen one can’t be stored', async () => {
  const store = await makeStore({ Locale: 'en' })
  const before = getCurrentLocale()
  jest.spyOn(LocalDatabaseService.prototype, 'changeUser').mockRejectedValueOnce(new Error('The disk is full'))
  await selectDisplayLang(store, 'de', 'Deutsch')
  expect([getCurrentLocale(), store.user.getLocale()]).toEqual([before, 'en'])
  expect(jest.mocked(alert).mock.lastCall?.[0]).toBe(t('ALERT__COULD_NOT_CHANGE_LOCALE_TITLE'))
})

test('changing the name and the language at the same time keeps both changes', async () => {
  const store = await makeStore({ Locale: 'en', Name: 'Anna' })
  await Promise.all([selectDisplayLang(store, 'de', 'Deutsch'), changeProfile(store, (user) => user.setName('Ann'))])
  const stored = await service.getUser(store.user.getId())
  expect([stored, store.user].map((user) => [user.getName(), user.getLocale()])).toEqual(Array(2).fill(['Ann', 'de']))
})

test('another choice of language replaces the first one while that is still being uploaded', async () => {
  const store = await makeStore({ Locale: 'en', FirebaseId: 'anna' }, () => new Promise(() => {}))
  jest.useFakeTimers()
  const changes = [selectDisplayLang(store, 'ar', 'العربية'), selectDisplayLang(store, 'de', 'Deutsch')]
  await jest.advanceTimersByTimeAsync(20_000)
  await Promise.all(changes)
  jest.useRealTimers()
  expect([getCurrentLocale(), store.user.getLocale()]).toEqual(['de', 'de'])
  const titles = jest.mocked(alert).mock.calls.map(([title]) => title)
  expect(titles).not.toContain(t('ALERT_RTL_CHANGE_TITLE_RESTART_NEEDED'))
})

test('own words are translated into a language that was chosen offline once there is a connection', async () => {
  const store = await makeStore({ Locale: 'en', FirebaseId: 'anna' })
  store.isConnected = false
  let connect = () => {}
  const connected = new Promise<void>((resolve) => {
    connect = resolve
  })
  const { getMissingTranslations, addTranslationOfWord } = jest.mocked(FirebaseDatabaseService.prototype)
  getMissingTranslations.mockImplementation(async () => {
    await connected
    return { translations: [{ WordIdentifier: 'cat', Language: 'English' }], languages: ['English'] }
  })
  jest.spyOn(VerbaroService.prototype, 'sense').mockResolvedValue({ translations: { GERMAN: ['Katze'] } } as never)
  await selectDisplayLang(store, 'de', 'Deutsch')
  expect(addTranslationOfWord).not.toHaveBeenCalled()
  connect()
  while (!addTranslationOfWord.mock.calls.length) await new Promise((resolve) => setTimeout(resolve))
  expect(addTranslationOfWord.mock.calls).toEqual([['anna', 'English', 'Personal', 'verbaro_cat', 'Transde', 'Katze']])
})

test('own words that the dictionary failed to translate are requested again until it has answered for each', async () => {
  const store = await makeStore({ Locale: 'en', FirebaseId: 'anna' })
  const { getMissingTranslations, addTranslationOfWord, syncDictionary } = jest.mocked(
    FirebaseDatabaseService.prototype,
  )
  addTranslationOfWord.mockClear()
  const cat = { WordIdentifier: 'cat', Language: 'English' }
  getMissingTranslations.mockResolvedValue({ translations: [cat, { ...cat, WordIdentifier: 'dax' }], languages: [] })
  const ask = jest.spyOn(VerbaroService.prototype, 'sense').mockRejectedValue(new Error('It is being mended'))
  await selectDisplayLang(store, 'de', 'Deutsch')
  expect(addTranslationOfWord).not.toHaveBeenCalled()

  ask.mockImplementation(async (id) => (id === 'cat' ? ({ translations: { GERMAN: ['Katze'] } } as never) : null))
  expect(await translateOwnWords(store)).toMatchObject({ notFound: 1 })
  expect(addTranslationOfWord).toHaveBeenCalledTimes(1)
  ask.mockClear()
  await translateOwnWords(store)
  expect(ask).not.toHaveBeenCalled()
  expect(syncDictionary).not.toHaveBeenCalled()
})

test('refusing notifications leads to the system’s settings, even if nothing can be planned without them', async () => {
  jest.useFakeTimers()
  jest.mocked(hasPermission).mockResolvedValueOnce(false)
  jest.mocked(requestPermission).mockResolvedValueOnce(false)
  const [navigate, save] = [jest.fn(), jest.fn().mockRejectedValue(new Error('Notifications aren’t allowed'))]
  const openSettings = jest.spyOn(Linking, 'openSettings').mockResolvedValue()
  await saveWithPermission(await makeStore({}), { navigate }, save)
  navigate.mock.lastCall?.[1].primaryButtonAfterClose()
  await jest.advanceTimersByTimeAsync(500)
  const [, refused] = navigate.mock.lastCall ?? []
  expect(refused.header).toBe(t('ALERT_MATCHCENTER__PUSH_NOTES_DENIED_TITLE'))
  expect(save).not.toHaveBeenCalled()
  refused.primaryButtonAfterClose()
  await jest.advanceTimersByTimeAsync(0)
  expect([save.mock.calls.length, openSettings.mock.calls.length]).toEqual([1, 1])
  jest.useRealTimers()
})

import { act, renderHook } from '@testing-library/react-native'
import { createElement } from 'react'
import { SponsorModel } from '#/core/records/SponsorModel'
import { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { makeStore, makeUser } from '#/core/testing/makeStore'
import { StoreContext } from '#/core/useStore'
import { alert } from '#/platform/alerts'
import { isLayoutRightToLeft } from '#/platform/device'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import * as texts from '#/texts/texts'
import { courseLanguages, lookForLinkedCourse, proposeLanguage } from './languages'
import { chooseSponsor, lookAgainForSponsor, pickRandomSponsor } from './sponsor'
import { renewOffer, useOffer } from './useOffer'

jest.mock('#/platform/alerts')

test.each([
  ['en', ['French', 'English', 'Deutsch'], 'Deutsch', ['Deutsch', 'French', 'English']],
  ['tr', ['French', 'Deutsch', 'English'], 'English', ['English', 'French', 'Deutsch']],
  ['tr', ['French', 'Deutsch'], 'Deutsch', ['French', 'Deutsch']],
  ['en', ['French', 'English'], 'French', ['French', 'English']],
  ['de', ['French'], '', []],
])(
  'for a user who reads "%s" and can learn %j, proposeLanguage returns "%s"',
  (locale, languages, proposed, listed) => {
    const courses = languages.map((language) =>
      TargetLanguageModel.createFromObject({ language, title: 'Beginner', available: ['en', 'tr'] }),
    )
    expect(proposeLanguage(courses, locale)).toBe(proposed)
    expect(courseLanguages(courses, locale)).toEqual(listed)
  },
)

test('pickRandomSponsor picks each sponsor as often as its `Frequency` says', () => {
  const sponsors = [0, 1, 2, 3].map((id) =>
    SponsorModel.createFromObject({ SponsorID: id, Frequency: { default: [9, 2.5, -1, 1][id] } }, 'en'),
  )
  const drawn = [0, 0.3, 0.6, 0.99].map((chance) => pickRandomSponsor(sponsors, () => chance)?.getSponsorID())
  expect(drawn).toEqual([1, 1, 1, 3])
  expect(pickRandomSponsor(sponsors.slice(0, 1))).toBeUndefined()
})

test('lookForLinkedCourse renews the catalogue if the linked course is missing there', async () => {
  const { store, commons } = makeStore()
  await lookForLinkedCourse(store)
  store.branchParameters.course = { language: 'French', title: 'Beginner' }
  await lookForLinkedCourse(store)
  await new LocalDatabaseService(store.logger).updateTargetLanguages([
    { language: 'French', title: 'Beginner', items: 9 } as never,
  ])
  await lookForLinkedCourse(store)
  expect(commons.renew.mock.calls).toEqual([['syncTargetLanguages']])
})

test('renewOffer takes the link’s sponsor with its courses, even after another one was picked', async () => {
  const entries = new AsyncStorageService()
  const { store } = makeStore()
  store.branchParameters.sponsorId = '7'
  const { sponsor: drawn } = await chooseSponsor(store)
  const offer = { sponsor: drawn, chosenTrikot: 0, targetLanguages: [], displayLanguages: [] }
  expect(await renewOffer(store, offer, 'French')).toEqual({ offer, courseLanguage: 'French' })
  const catalogue = ['French', 'Deutsch'].map((language) =>
    TargetLanguageModel.createFromObject({ language, title: 'Beginner', available: [texts.getCurrentLocale()] }),
  )
  jest.spyOn(LocalDatabaseService.prototype, 'getTargetLanguages').mockResolvedValue(catalogue)
  await entries.setSponsors({ 7: { SponsorID: 7, CoursesV2: [{ Language: 'Deutsch', Title: 'Beginner' }] } }, 1)
  await entries.setSponsorsVersion(1)
  const renewed = await renewOffer(store, offer, 'French')
  expect(renewed.offer.sponsor.getSponsorID()).toBe(7)
  expect(renewed.offer.targetLanguages.map((course) => course.getLanguage())).toEqual(['Deutsch'])
  expect(renewed.courseLanguage).toBe('Deutsch')
  expect(store.sponsor.getSponsorID()).toBe(7)
})

test('a friend’s link doesn’t bring a new user into the friend’s company', async () => {
  await new AsyncStorageService().setSponsors({ 100001: { SponsorID: 100_001 } }, 1)
  const { store } = makeStore()
  store.branchParameters.sponsorId = '100001'
  expect((await chooseSponsor(store)).sponsor.getSponsorID()).not.toBe(100_001)
})

test('lookAgainForSponsor returns the current sponsor and courses, not those shipped with the app', async () => {
  const entries = new AsyncStorageService()
  const know = (id: number, title: string) => {
    const courses = [{ Language: 'English', Title: title }]
    const sponsor = { SponsorID: id, Active: true, ExpirationDate: Date.now() + 60_000, CoursesV2: courses }
    return entries.setSponsors({ [id]: sponsor } as never, 1)
  }
  const bringSponsor = jest.fn(async () => true)
  const { store } = makeStore({ commons: { bringSponsor } })
  await know(3, 'Sample')
  const { sponsor } = await chooseSponsor(store)
  const look = async () => {
    const found = await lookAgainForSponsor(store, sponsor)
    expect(store.sponsor).toBe(found)
    return [found.getSponsorID(), found.getCourses()?.[0].Title]
  }
  // They may come only now.
  bringSponsor.mockImplementationOnce(async () => {
    await know(3, 'Own')
    return true
  })
  expect(await look()).toEqual([3, 'Own'])
  await know(4, 'Own')
  expect(await look()).toEqual([4, 'Own'])
})

test('a language chosen after registering is stored for the new user, not for the former one', async () => {
  const { store } = makeStore()
  const database = new LocalDatabaseService(store.logger)
  const learn = async (name: string) => store.setUser(await database.createNewUser(makeUser(0, name, { Locale: 'de' })))
  await learn('former')
  const wrapper = ({ children }: object & { children?: React.ReactNode }) =>
    createElement(StoreContext, { value: store }, children)
  const { result } = renderHook(() => useOffer(false), { wrapper })
  const choose = (langCode: string) =>
    act(() => result.current.takeDisplayLanguage({ langCode, label: langCode } as never, []))
  await choose('fr')
  await learn('newcomer')
  await choose('es')
  expect((await database.getUsers()).map((user) => user.getLocale())).toEqual(['de', 'es'])
  await choose('en')
})

test('a language whose texts arrive after another one was chosen is ignored', async () => {
  const { store } = makeStore()
  const wrapper = ({ children }: object & { children?: React.ReactNode }) =>
    createElement(StoreContext, { value: store }, children)
  const { result } = renderHook(() => useOffer(false), { wrapper })
  const choose = (langCode: string) => result.current.takeDisplayLanguage({ langCode, label: langCode } as never, [])
  const { setCurrentLocale } = texts
  let bringTexts = () => {}
  const arrival = new Promise<void>((resolve) => {
    bringTexts = resolve
  })
  jest.spyOn(texts, 'setCurrentLocale').mockImplementationOnce((code) => setCurrentLocale(code).then(() => arrival))
  await act(async () => {
    const first = choose('ar')
    await choose('es')
    bringTexts()
    await first
  })
  expect(result.current.displayLanguage?.langCode).toBe('es')
  expect(isLayoutRightToLeft()).toBe(false)
  expect(alert).not.toHaveBeenCalled()
  await act(() => choose('en'))
})

import { SponsorModel } from '#/core/records/SponsorModel'
import { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { makeStore } from '#/core/store/testStore'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { courseLanguages, proposeLanguage } from './languages'
import { chooseSponsor, drawSponsor, lookAgainForSponsor } from './sponsor'

test.each([
  ['en', ['French', 'English', 'Deutsch'], 'Deutsch', ['Deutsch', 'French', 'English']],
  ['tr', ['French', 'Deutsch', 'English'], 'English', ['English', 'French', 'Deutsch']],
  ['tr', ['French', 'Deutsch'], 'Deutsch', ['French', 'Deutsch']],
  ['en', ['French', 'English'], 'French', ['French', 'English']],
  ['de', ['French'], '', []],
])('whoever reads "%s" and can learn %j is offered %s first', (locale, languages, proposed, listed) => {
  const courses = languages.map((language) =>
    TargetLanguageModel.createFromObject({ language, title: 'Beginner', available: ['en', 'tr'] }),
  )
  expect(proposeLanguage(courses, locale)).toBe(proposed)
  expect(courseLanguages(courses, locale)).toEqual(listed)
})

test('a sponsor is drawn as often as it is to be seen', () => {
  const sponsors = [0, 1, 2, 3].map((id) =>
    SponsorModel.createFromObject({ SponsorID: id, Frequency: { default: [9, 2.5, -1, 1][id] } }, 'en'),
  )
  const drawn = [0, 0.3, 0.6, 0.99].map((chance) => drawSponsor(sponsors, () => chance)?.getSponsorID())
  expect(drawn).toEqual([1, 1, 1, 3])
  expect(drawSponsor(sponsors.slice(0, 1))).toBeUndefined()
})

test('the sponsor of a link counts also when it comes after another one was drawn', async () => {
  const entries = new AsyncStorageService()
  const { store } = makeStore({ commons: { syncSponsors: jest.fn(async () => {}) } })
  store.branchParameters.sponsorId = '7'
  const { sponsor: drawn } = await chooseSponsor(store)
  expect((await lookAgainForSponsor(store, drawn)).getSponsorID()).toBe(drawn.getSponsorID())
  await entries.setSponsors({ 7: { SponsorID: 7 } }, 1)
  await entries.setSponsorsVersion(1)
  expect((await lookAgainForSponsor(store, drawn)).getSponsorID()).toBe(7)
  expect(store.sponsor.getSponsorID()).toBe(7)
})

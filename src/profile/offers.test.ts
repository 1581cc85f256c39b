import { filterSponsors, setTrikotsForSponsor } from '#/content/sponsorOffer'
import { AppConfig } from '#/core/AppConfig'
import { SponsorModel, type SponsorRecord } from '#/core/records/SponsorModel'
import { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { makeStore } from '#/core/testing/makeStore'
import * as alerts from '#/platform/alerts'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { t } from '#/texts/texts'
import { loadDisplayLanguages } from './language/displayLanguages'
import { checkUserName, cleanUserName, isBlockedUserName } from './userNames'

const IN_2100 = 4_102_444_800_000

const sponsorsOf = (records: SponsorRecord[]) =>
  SponsorModel.createFromObjectMultipleMap(
    Object.fromEntries(
      records.map((record) => [record.SponsorID, { Active: true, ExpirationDate: IN_2100, ...record }]),
    ),
    'en',
  )

test.each([
  ['DE', [0, 3]],
  ['it', [0, 7]],
])('in %s, the sponsors %p are offered', (country, expected) => {
  const sponsors = sponsorsOf([
    { SponsorID: 0, ExpirationDate: 0 },
    { SponsorID: 3, Countries: ['at', 'de'] },
    { SponsorID: 4, Countries: ['de', 'it'], ExpirationDate: 1000 },
    { SponsorID: 5, Countries: ['fr'] },
    { SponsorID: 7 },
    { SponsorID: 8, Active: false },
    { SponsorID: 99999 },
    { SponsorID: 100001, Countries: ['de', 'it'] },
  ])
  delete sponsors[99999]
  const offered = filterSponsors(makeStore().store, sponsors, country)
  expect(offered.map((sponsor) => sponsor.getSponsorID()).sort()).toEqual(expected)
})

test('filterSponsors returns the fallback in countries without a sponsor', () => {
  const sponsors = sponsorsOf([
    { SponsorID: 5, Countries: ['fr'] },
    { SponsorID: 99999, ExpirationDate: 0 },
  ])
  const idsIn = (country: string) =>
    filterSponsors(makeStore().store, sponsors, country).map((sponsor) => sponsor.getSponsorID())
  expect([idsIn('fr'), idsIn('it')]).toEqual([[5], [99999]])
})

test('users without a sponsor choose from the jerseys of all active sponsors, except companies', () => {
  const sponsors = sponsorsOf([
    { SponsorID: 0, Active: false },
    { SponsorID: 1 },
    { SponsorID: 2 },
    { SponsorID: 3, Active: false },
    { SponsorID: 100001 },
  ])
  const files = { m: [], w: ['a.png', 'b.png'] }
  setTrikotsForSponsor(sponsors, { 0: files, 1: files, 2: files, 3: files, 100001: files, 55: files })
  const codesOf = (id: number) => sponsors[id].getTrikots().w.map(({ key }) => key)
  expect(codesOf(0)).toEqual(['1-w-0', '1-w-1', '2-w-0', '2-w-1'])
  expect(codesOf(3)).toEqual(['3-w-0', '3-w-1'])
  expect(codesOf(100001)).toEqual(['100001-w-0', '100001-w-1'])
})

test('a user name loses blanks and punctuation, and may contain a blocked word but not be one', () => {
  expect(cleanUserName("Anna-Léa O'Neil…", 15)).toBe("AnnaLéaO'Neil")
  expect(cleanUserName('Annemarie 🐕🐕', 10)).toBe('Annemarie')
  expect(['Bitch', 'bitch7', 'Anna'].map(isBlockedUserName)).toEqual([true, false, false])
})

test('a user name that is too long is refused unless the user has it already', () => {
  const refuse = jest.spyOn(alerts, 'alert').mockImplementation()
  const name = cleanUserName('Kora Maria Schmidt')
  expect([name, checkUserName(name), checkUserName(name, { earlier: name })]).toEqual(['KoraMariaSchmidt', false, true])
  expect(refuse.mock.calls).toEqual([[expect.any(String), t('ALERT_CREATE_PLAYER__NAME_TOO_LONG')]])
})

test('the edition for professions offers the languages that all courses of the user have, and the current one', async () => {
  jest.replaceProperty(AppConfig, 'FORK', AppConfig.FORKS.FELDOR)
  const course = (language: string, available: string[]) =>
    TargetLanguageModel.createFromObject({ language, title: 'Beginner', available })
  const catalogue = [course('Deutsch', ['en', 'es']), course('English', ['fr', 'de']), course('Français', ['de', 'it'])]
  jest.spyOn(LocalDatabaseService.prototype, 'getTargetLanguages').mockResolvedValue(catalogue)
  const own = jest.spyOn(LocalDatabaseService.prototype, 'getUserLanguages')
  const offered = async (...languages: string[]) => {
    own.mockResolvedValue(languages.map((each) => UserLanguageModel.createFromParams(0, each, 'Beginner', 0, 0)))
    return (await loadDisplayLanguages(makeStore().store)).offered.map(({ langCode }) => langCode)
  }
  expect(await offered('English')).toEqual(['de', 'en', 'fr'])
  expect(await offered('English', 'Français')).toEqual(['de', 'en'])
})

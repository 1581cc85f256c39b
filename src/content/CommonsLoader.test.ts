import { AppConfig } from '#/core/AppConfig'
import { Logger } from '#/core/Logger'
import { writeText as writeFile } from '#/platform/files'
import { writeText } from '#/storage/entries'
import { reset } from '#/storage/testing/deviceDouble'
import { t } from '#/texts/texts'
import { CommonsLoader } from './CommonsLoader'
import { TranslationsHelper } from './TranslationsHelper'

jest.mock('#/platform/credentials')
jest.mock('#/platform/keyValueStore', () => jest.requireActual('#/storage/testing/deviceDouble'))

beforeEach(reset)

/** A loader whose cloud holds what is given, and nothing else. */
function makeLoader(cloud: Record<string, unknown> = {}, files: Record<string, unknown> = {}) {
  const loader = new CommonsLoader(new Logger())
  const reads = { getTargetLanguages: [], getSyncVersions: null, ...cloud }
  const read = (content: unknown) =>
    jest.fn(async () => {
      if (content instanceof Error) throw content
      return content
    })
  const doubles = Object.fromEntries(Object.entries(reads).map(([name, content]) => [name, read(content)]))
  Object.assign(loader.firebaseDatabaseService, doubles)
  Object.assign(loader.firebaseStorageService, {
    downloadJson: async (path: string) => {
      if (!(path in files)) throw new Error(`There is no file ${path}`)
      return files[path]
    },
  })
  return { loader, values: loader.asyncStorageService, reads: doubles }
}

const course = (lastModified: number, others: object = {}) => ({
  language: 'English',
  title: `B${lastModified}`,
  available: ['de'],
  lastModified,
  ...others,
})

describe('seeds', () => {
  it('are stored with their own versions, and don’t replace newer data', async () => {
    const { loader, values } = makeLoader()
    await values.setCoursesTitlesTranslations({ B1: { default: 'newer' } })
    await values.setCoursesTitlesTranslationsVersion(5000)
    await loader.initializeCommons()
    expect(await values.getCoursesTitlesTranslations()).toEqual({ B1: { default: 'newer' } })
    expect((await values.getCoursesLanguagesTranslations())?.Deutsch?.en).toBe('German')
    expect((await values.getSponsors())?.[0]).toMatchObject({ SponsorID: 0 })
    expect(await loader.localDatabaseService.getTargetLanguageWordsCount('Deutsch', 'Beginner')).toBe(372)
    const versions = [
      values.getUrgentSyncVersion(),
      values.getCourseCatalogueVersion(),
      values.getCoursesLanguagesTranslationsVersion(),
      values.getLocalesVersion(),
      values.getLocalesTranslationVersion(),
      values.getSponsorsVersion(),
      values.getTargetLanguagesTopicsVersion(),
      values.getNotificationsVersion(),
    ]
    expect(await Promise.all(versions)).toEqual([2, 1605682040223, 1004, 1009, 1009, 4668, 1079, 1000])
  })

  it('bring back a catalogue that can’t be read any more', async () => {
    const { loader } = makeLoader()
    const logWarning = jest.spyOn(loader.logger, 'logWarning').mockImplementation()
    await writeText(AppConfig.DB_NAME_TARGET_LANGUAGES, '{')
    await loader.initializeCommons()
    expect(logWarning).toHaveBeenCalledWith(expect.anything(), 'initialize_target_lang_could_not_load_lang')
    expect(await loader.localDatabaseService.getTargetLanguageWordsCount('Deutsch', 'Beginner')).toBe(372)
  })

  it.each([
    ['replace sponsors that are broken, however new', {}, 4668],
    ['leave sponsors without an end date alone', { ExpirationDate: 0 }, 9000],
  ])('%s', async (_, noSponsor, version) => {
    const { loader, values } = makeLoader()
    await values.setSponsors({ 0: { SponsorID: 0, ...noSponsor } }, 9000)
    await values.setSponsorTrikots({ 0: { m: [], w: [] } }, 9000)
    await values.setSponsorsVersion(9000)
    await loader.initializeSponsors()
    expect(await values.getSponsorsVersion()).toBe(version)
  })
})

describe('a sync', () => {
  it('fetches only what the cloud has in a newer version', async () => {
    const { loader, values, reads } = makeLoader({
      getSyncVersions: { DisplayNames: 1232, Languages: '1004', Titles: 'x', Notifications: 1001, DebugMinVersion: 7 },
      getCoursesTranslationsDisplayNames: { EnglishB1: { default: 'English B1' } },
      getCoursesTranslationsLanguages: {},
      getCoursesTranslationsTitles: {},
      getNotifications: null,
      getNativeLanguages: null,
    })
    await loader.initializeCommons()
    expect(await loader.syncCommons()).toBe(true)
    expect(await values.getCoursesDisplayNamesTranslations()).toEqual({ EnglishB1: { default: 'English B1' } })
    expect(await values.getCoursesDisplayNamesTranslationsVersion()).toBe(1232)
    expect([await values.getNotifications(), await values.getNotificationsVersion()]).toEqual([null, 1001])
    expect([await values.getMinVersion(), await values.getLogLevel()]).toEqual([7, null])
    expect(reads.getCoursesTranslationsLanguages).not.toHaveBeenCalled()
    expect(reads.getCoursesTranslationsTitles).not.toHaveBeenCalled()
    expect(reads.getSyncVersions).toHaveBeenCalledTimes(1)
  })

  it('goes on after a step that fails, and repeats only that one', async () => {
    const { loader, values, reads } = makeLoader({
      getSyncVersions: { Urgent: 5, TermsAndConditions: 1002, PrivacyPolicy: 1000 },
      getTargetLanguages: new Error('no connection'),
      getNativeLanguages: null,
    })
    await loader.initializeCommons()
    expect(await loader.isUrgentSyncNeeded()).toBe(true)
    expect(await loader.syncCommons()).toBe(false)
    reads.getTargetLanguages.mockResolvedValue([])
    expect(await loader.syncCommons()).toBe(true)
    expect([reads.getTargetLanguages.mock.calls.length, reads.getNativeLanguages.mock.calls.length]).toEqual([2, 1])
    expect(await loader.isUrgentSyncNeeded()).toBe(false)
    expect([await values.getTermsAndConditionsVersion(), await values.getShowTermsAndConditionsPopup()]).toEqual([
      1002,
      true,
    ])
    expect([await values.getPrivacyPolicyVersion(), await values.getShowPrivacyPolicyPopup()]).toEqual([1000, null])
  })

  it('takes the courses of the catalogue that are ready', async () => {
    const { loader, values, reads } = makeLoader({
      getTargetLanguages: [
        course(5),
        course(9, { version: 0 }),
        course(7),
        course(12, { version: 0.5 }),
        course(13, { available: null }),
      ],
    })
    await values.setCourseCatalogueVersion(4)
    await loader.syncTargetLanguages()
    expect(reads.getTargetLanguages).toHaveBeenCalledWith(4)
    const titles = (await loader.localDatabaseService.getTargetLanguages()).map((one) => one.getTitle())
    expect([titles, await values.getCourseCatalogueVersion()]).toEqual([['B5', 'B9', 'B7'], 9])
  })

  it('downloads no texts that the app was built with, and drops older downloads', async () => {
    process.env.EXPO_PUBLIC_TEXTS = 'own'
    const { loader, values } = makeLoader({
      getSyncVersions: { UiTranslations: 8 },
      getNativeLanguages: { path: 'texts.zip', languages: ['default'], checksum: 'own' },
    })
    const shipped = t('GLOBAL__LATER')
    await writeFile('/Translations/default.json', JSON.stringify({ GLOBAL__LATER: 'Some day' }))
    await TranslationsHelper.saveTranslations('/Translations', ['default'])
    await values.setTranslationsVersion({ version: 7, languages: ['default'] })
    await TranslationsHelper.setI18nTranslations()
    expect(t('GLOBAL__LATER')).toBe('Some day')
    await loader.syncTranslations()
    expect([t('GLOBAL__LATER'), await values.getTranslationsVersion()]).toEqual([
      shipped,
      { version: 8, languages: [] },
    ])
    delete process.env.EXPO_PUBLIC_TEXTS
  })

  const sponsors = { 0: { SponsorID: 0 }, 7: { SponsorID: 7 } }
  const lists = { m: ['a.png'], w: ['b.png'] }
  const versions = { Sponsors: 5000, Communities: 'sponsors', Avatars: 'avatars' }
  it.each([
    ['from their files', { sponsors, avatars: { 0: lists, 7: lists } }, {}, 5000],
    [
      'from the database when a file is missing',
      { sponsors },
      { getSponsors: sponsors, getSponsorTrikots: { 0: lists, 7: lists } },
      5000,
    ],
    ['only if there are any', {}, { getSponsors: null, getSponsorTrikots: null }, 0],
  ])('takes sponsors %s', async (_, files, cloud, version) => {
    const { loader, values } = makeLoader({ getSyncVersions: versions, ...cloud }, files)
    expect(await loader.renew('syncSponsors')).toBe(version > 0)
    expect(await values.getSponsorsVersion()).toBe(version)
    expect(await values.getSponsors(5000)).toEqual(version ? sponsors : null)
  })

  it('asks the cloud again only after some hours, or when renew is called', async () => {
    const { loader, values, reads } = makeLoader({ getNativeLanguages: null })
    const now = jest.spyOn(Date, 'now')
    const start = Date.now()
    const read = async (hours: number, version: number) => {
      now.mockReturnValue(start + hours * 3_600_000)
      reads.getSyncVersions.mockResolvedValue({ DebugMinVersion: version })
      await loader.syncCommons()
      return values.getMinVersion()
    }
    expect([await read(0, 7), await read(1, 8), await read(4, 9)]).toEqual([7, 7, 9])

    reads.getSyncVersions.mockRejectedValue(new Error('no connection'))
    expect([loader.isUpToDate(), await loader.onceWithin('syncSponsors', 1000)]).toEqual([true, true])
    expect([await loader.renew('syncSponsors'), loader.isUpToDate()]).toEqual([false, false])
    now.mockRestore()
  })

  it('looks up a sponsor that the device doesn’t know, even just after the last sync', async () => {
    const files: Record<string, unknown> = { sponsors, avatars: { 0: lists, 7: lists } }
    const { loader, values, reads } = makeLoader({ getSyncVersions: versions }, files)
    await loader.bringSponsor(7)
    Object.assign(files, { sponsors: { ...sponsors, 9: { SponsorID: 9 } }, avatars: { 0: lists, 7: lists, 9: lists } })
    reads.getSyncVersions.mockResolvedValue({ ...versions, Sponsors: 6000 })
    const known = async (id: number) => [await loader.bringSponsor(id), Object.keys((await values.getSponsors()) ?? {})]
    expect(await known(7)).toEqual([true, ['0', '7']])
    expect(await known(9)).toEqual([true, ['0', '7', '9']])
    reads.getSyncVersions.mockRejectedValue(new Error('no connection'))
    expect((await known(10))[0]).toBe(false)
  })

  it('stores a sponsor even if its jerseys are still missing', async () => {
    const newer = { 0: { SponsorID: 0, Version: 2 }, 7: { SponsorID: 7, Version: 2 }, 8: { SponsorID: 8 } }
    const files = { sponsors: newer, avatars: { 0: lists, 7: { m: ['a.png'] } } }
    const { loader, values } = makeLoader({ getSyncVersions: versions }, files)
    await values.setSponsors(sponsors as never, 4000)
    await values.setSponsorTrikots({ 0: lists, 7: lists }, 4000)
    await values.setSponsorsVersion(4000)
    await loader.syncSponsors()
    expect(await values.getSponsors()).toEqual(newer)
    expect([await values.getSponsorTrikots(), await values.getSponsorsVersion()]).toEqual([
      { 0: lists, 7: lists, 8: { m: [], w: [] } },
      5000,
    ])
  })
})

import { PromiseHelper } from '#/basics/PromiseHelper'
import { EVENT_NAMES } from '#/core/eventNames'
import { SponsorModel } from '#/core/records/SponsorModel'
import { localeCodes, SeedLocales } from '#/core/seeds/SeedLocales'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { getCurrentLocale, setCurrentLocale } from '#/texts/texts'
import { advance, type Flow, STAGE } from './flow'

const SPONSORS_TIMEOUT_MS = 10_000
const CATALOGUE_TIMEOUT_MS = 5000

/**
 * Puts the communities into the state: those of the cloud if they come soon, else those on the device. Returns whether
 * `needed`, if it isn't among them, is missing in the cloud, too.
 */
export async function loadSponsors({ store, change }: Flow, needed?: number): Promise<boolean> {
  const isCertain = await store.commonsLoader.bringSponsor(needed, SPONSORS_TIMEOUT_MS)
  const entries = new AsyncStorageService()
  const sponsorRecords = (await entries.getSponsors()) ?? {}
  const sponsorTrikots = (await entries.getSponsorTrikots()) ?? {}
  const sponsors = SponsorModel.createFromObjectMultipleMap(sponsorRecords, getCurrentLocale())
  change({ sponsorRecords, sponsorTrikots, sponsors })
  return isCertain
}

/** The courses that the store's community offers, and the languages that they can be learnt from. */
export async function loadLanguages({ store, state, change }: Flow): Promise<void> {
  const { commonsLoader, logger, sponsor } = store
  logger.logEvent(EVENT_NAMES.ONBOARDING_CHOOSE_UI_LANGUAGE)
  await commonsLoader.onceWithin('syncTargetLanguages', CATALOGUE_TIMEOUT_MS)
  const sponsorCourses = sponsor.getCourses() ?? []
  const database = new LocalDatabaseService(logger)
  let catalogue = await database.getTargetLanguages()
  const isKnown = ({ Language, Title }: (typeof sponsorCourses)[number]) =>
    catalogue.some((course) => course.getLanguage() === Language && course.getTitle() === Title)
  // A new company may begin with a new course.
  if (!sponsorCourses.every(isKnown) && (await PromiseHelper.withTimeout(store.renewCatalogue(), CATALOGUE_TIMEOUT_MS)))
    catalogue = await database.getTargetLanguages()
  const availableCourses = catalogue.filter((course) =>
    sponsorCourses.length > 0
      ? sponsorCourses.some(({ Language, Title }) => Language === course.getLanguage() && Title === course.getTitle())
      : course.isFeldor(),
  )

  const entries = new AsyncStorageService()
  const [locales] = await Promise.all([entries.getLocales(), store.loadCourseNames()])
  const allowedCodes = sponsor.getAvailables()
  const allLocales = { ...SeedLocales, ...(locales as typeof SeedLocales | null) }
  const availableDisplayLanguages = localeCodes(allLocales)
    .filter((code) => !allowedCodes || allowedCodes.includes(code))
    .filter((code) => availableCourses.some((course) => course.getAvailable()?.includes(code)))
    .sort()
    .flatMap((langCode) => (allLocales[langCode] ? [{ ...allLocales[langCode], langCode }] : []))

  const codes = availableDisplayLanguages.map(({ langCode }) => langCode)
  const beforeRestart = await entries.getLanguageIndexAfterRestart()
  const preferred = [codes[beforeRestart], getCurrentLocale(), 'en', 'de'].find((code) => codes.includes(code))
  const selectedDisplayLanguage = Math.max(0, codes.indexOf(preferred ?? ''))
  const code = codes[selectedDisplayLanguage] ?? 'en'
  await setCurrentLocale(code)
  change({
    sponsors: { ...SponsorModel.updatePrivacyTermsMap(state.sponsors, state.sponsorRecords, code) },
    availableCourses,
    availableDisplayLanguages,
    selectedDisplayLanguage,
    selectedTargetLanguage: availableCourses[0]?.getLanguage() ?? '',
  })
}

/** Goes on with the store's community: to the profile of a prepared account, or to the terms. */
export async function goOnWithCommunity(flow: Flow): Promise<void> {
  flow.change({ sponsorID: flow.store.sponsor.getSponsorID() })
  await loadLanguages(flow)
  flow.change({ stage: STAGE.LOGIN })
  advance(flow, flow.state.registration ? STAGE.PROFILE : STAGE.ACCEPT_TERMS, { loadingText: null })
}

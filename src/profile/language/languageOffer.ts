import type { Logger } from '#/core/Logger'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { type Locale, type LocaleTable, localeCodes } from '#/core/seeds/SeedLocales'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'

export type DisplayLanguage = Locale & { langCode: string }

/** The courses of a sponsor in the sponsor's order; without a list of its own, the whole catalogue. */
export async function getTargetLanguages(
  sponsorId: number | string | null,
  logger: Logger,
): Promise<TargetLanguageModel[]> {
  const catalogue = await new LocalDatabaseService(logger).getTargetLanguages(sponsorId === null)
  if (sponsorId === null) return catalogue
  const sponsors = await new AsyncStorageService().getSponsors()
  const courses = sponsors?.[Number(sponsorId)]?.CoursesV2
  if (!courses) return catalogue
  return courses.flatMap(
    ({ Language, Title }) =>
      catalogue.find((course) => course.getLanguage() === Language && course.getTitle() === Title) ?? [],
  )
}

/** The offered languages, in the order of their codes. */
export const pickLanguages = (locales: LocaleTable, isOffered: (code: string) => boolean): DisplayLanguage[] =>
  localeCodes(locales)
    .filter(isOffered)
    .sort()
    .flatMap((langCode) => {
      const locale = locales[langCode]
      return locale ? { ...locale, langCode } : []
    })

/** The languages in which the app can be used with these courses: those that their words are translated into. */
export const getAvailableDisplayLanguages = (
  courses: readonly TargetLanguageModel[],
  locales: LocaleTable,
): DisplayLanguage[] =>
  pickLanguages(locales, (code) => courses.some((course) => course.getAvailable()?.includes(code)))

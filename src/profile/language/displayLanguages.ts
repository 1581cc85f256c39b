import { TranslationsHelper } from '#/content/TranslationsHelper'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { isPersonalCourse } from '#/core/courseTitle'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { type LocaleTable, localeCodes, SeedLocales } from '#/core/seeds/SeedLocales'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { type DisplayLanguage, getAvailableDisplayLanguages, getTargetLanguages } from './languageOffer'

export interface DisplayLanguages {
  offered: readonly DisplayLanguage[]
  /** By the codes of languages that can't be chosen: the names of the user's courses that have no translations there. */
  notChooseable: ReadonlyMap<string, string>
}

/** The languages in which the user can use the app. */
export async function loadDisplayLanguages(store: ApplicationStore): Promise<DisplayLanguages> {
  const locales = ((await new AsyncStorageService().getLocales()) ?? SeedLocales) as LocaleTable
  const courses = await getTargetLanguages(`${store.sponsor.getSponsorID()}`, store.logger)
  if (AppConfig.FORK !== AppConfig.FORKS.QUORVO)
    return {
      offered: getAvailableDisplayLanguages(courseOfCommunity(store, locales, courses), locales),
      notChooseable: new Map(),
    }
  return {
    offered: getAvailableDisplayLanguages(courses, locales),
    notChooseable: await getNotChooseableDisplayLanguages(store, locales),
  }
}

/** A community is spoken to in the languages of one of its courses. */
function courseOfCommunity({ sponsor }: ApplicationStore, locales: LocaleTable, courses: TargetLanguageModel[]) {
  const own = courses.filter((course) =>
    sponsor
      .getCourses()
      ?.some(({ Language, Title }) => course.getLanguage() === Language && course.getTitle() === Title),
  )
  for (const code of localeCodes(locales).sort()) {
    const course = own.find((each) => each.getAvailable()?.includes(code))
    if (course) return [course]
  }
  return []
}

async function getNotChooseableDisplayLanguages(store: ApplicationStore, locales: LocaleTable) {
  const database = new LocalDatabaseService(store.logger)
  const [courses, catalogue] = [await database.getUserLanguages(store.user), await database.getTargetLanguages()]
  const known = courses.map((course) => {
    const [language, title] = [course.getLanguage(), course.getTitle()]
    const entry = catalogue.find((other) => other.getLanguage() === language && other.getTitle() === title)
    return {
      name: TranslationsHelper.translateCourseDisplayName(
        language,
        course.getCleanedTitle(),
        store.coursesTranslations,
      ),
      // Personal words are translated into any language.
      isIn: (code: string) => isPersonalCourse(title) || !!entry?.getAvailable()?.includes(code),
    }
  })
  const allowed = store.sponsor.getAvailables()
  const notChooseable = new Map<string, string>()
  for (const code of localeCodes(locales)) {
    const missing = known.filter(({ isIn }) => !isIn(code))
    if (missing.length > 0 && (!allowed || allowed.includes(code)))
      notChooseable.set(code, missing.map(({ name }) => name).join(', '))
  }
  return notChooseable
}

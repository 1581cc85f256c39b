import { TranslationsHelper } from '#/content/TranslationsHelper'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { isPersonalCourse } from '#/core/courseTitle'
import { isSameCourse } from '#/core/isSameCourse'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { type LocaleTable, localeCodes, SeedLocales } from '#/core/seeds/SeedLocales'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { getCurrentLocale } from '#/texts/texts'
import { type DisplayLanguage, getAvailableDisplayLanguages, getTargetLanguages, pickLanguages } from './languageOffer'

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
    return { offered: await getLanguagesOfLearner(store, locales, courses), notChooseable: new Map() }
  return {
    offered: getAvailableDisplayLanguages(courses, locales),
    notChooseable: await getNotChooseableDisplayLanguages(store, locales),
  }
}

/** The languages that all of the learner's courses are translated into, and always the current one. */
async function getLanguagesOfLearner(
  { logger, user }: ApplicationStore,
  locales: LocaleTable,
  ofCommunity: readonly TargetLanguageModel[],
) {
  const database = new LocalDatabaseService(logger)
  const [own, catalogue] = [await database.getUserLanguages(user), await database.getTargetLanguages()]
  const courses = catalogue.filter((course) => own.some((other) => isSameCourse(other, course)))
  const isIn = (code: string) => (course: TargetLanguageModel) => course.getAvailable()?.includes(code)
  return pickLanguages(locales, (code) => {
    if (code === getCurrentLocale()) return true
    return courses.length > 0 ? courses.every(isIn(code)) : ofCommunity.some(isIn(code))
  })
}

async function getNotChooseableDisplayLanguages(store: ApplicationStore, locales: LocaleTable) {
  const database = new LocalDatabaseService(store.logger)
  const [courses, catalogue] = [await database.getUserLanguages(store.user), await database.getTargetLanguages()]
  const known = courses.map((course) => {
    const [language, title] = [course.getLanguage(), course.getTitle()]
    const entry = catalogue.find((other) => isSameCourse(other, course))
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

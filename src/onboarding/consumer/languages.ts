import type { ApplicationStore } from '#/core/ApplicationStore'
import type { SponsorModel } from '#/core/records/SponsorModel'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { type LocaleTable, SeedLocales } from '#/core/seeds/SeedLocales'
import {
  type DisplayLanguage,
  getAvailableDisplayLanguages,
  getTargetLanguages,
} from '#/profile/language/languageOffer'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { getCurrentLocale, setCurrentLocale } from '#/texts/texts'
import { turnLayout } from '#/ui/layout/turnLayout'
import { languagesOf } from '../courseOffer'
import { readLinkedCourse } from '../linkedCourse'

/** The languages that can be learnt from this one. The one that most people look for comes first. */
export function courseLanguages(courses: readonly TargetLanguageModel[], locale: string): string[] {
  const languages = languagesOf(courses.filter((course) => course.getAvailable()?.includes(locale)))
  const preferred = locale === 'en' ? 'Deutsch' : 'English'
  return languages.sort((one, other) => Number(other === preferred) - Number(one === preferred))
}

/** The course language that is proposed at first. */
export function proposeLanguage(courses: readonly TargetLanguageModel[], locale: string): string {
  const [first = '', ...others] = courseLanguages(courses, locale)
  return first !== 'English' && others.includes('Deutsch') ? 'Deutsch' : first
}

/** The language of the interface if it is offered, or else one that many understand. */
export function findDisplayLanguage(offered: readonly DisplayLanguage[]): DisplayLanguage | undefined {
  const codes = [getCurrentLocale(), 'en', 'de']
  return codes.flatMap((code) => offered.find(({ langCode }) => langCode === code) ?? [])[0] ?? offered[0]
}

/** Renews the catalogue if a link names a course that the device doesn't know yet. */
export async function lookForLinkedCourse({ branchParameters, commonsLoader, logger }: ApplicationStore) {
  const linked = readLinkedCourse(branchParameters.course)
  if (!linked) return
  const known = await new LocalDatabaseService(logger).getTargetLanguage(linked.language, linked.title)
  if (known.getItems() < 0) await commonsLoader.renew('syncTargetLanguages')
}

/** What a sponsor's learners can learn, and from which languages. */
export async function loadLanguages(store: ApplicationStore, sponsor: SponsorModel) {
  const [targetLanguages, locales] = await Promise.all([
    getTargetLanguages(sponsor.getSponsorID(), store.logger),
    new AsyncStorageService().getLocales(),
    store.loadCourseNames(),
  ])
  const displayLanguages = getAvailableDisplayLanguages(targetLanguages, (locales ?? SeedLocales) as LocaleTable)
  return { targetLanguages, displayLanguages }
}

/** Changes the language of the app. Returns false when another one was chosen before its texts came. */
export async function changeDisplayLanguage(code: string): Promise<boolean> {
  await setCurrentLocale(code)
  if (getCurrentLocale() !== code) return false
  void turnLayout(code, {
    message: 'ALERT_RTL_CHANGE_TEXT_RESTART_NEEDED',
    keep: () => new AsyncStorageService().saveLangKeyForRestart(code),
  })
  return true
}

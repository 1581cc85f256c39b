import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { isSameCourse } from '#/core/isSameCourse'
import type { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { findDeletedOwnCourses } from '#/dictionary/deletedOwnCourses'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { getCurrentLocale } from '#/texts/texts'

/** Whether there is a course that the learner could add. */
export async function hasMoreCourses({ user, logger, sponsor, stateContainer }: ApplicationStore): Promise<boolean> {
  if (AppConfig.SHOW_EXT_APP_AS_LANG) return true
  const { userCourses } = stateContainer.getState().userCourses
  const catalogue = await new LocalDatabaseService(logger).getTargetLanguages()
  const ofSponsor = sponsor.getCourses() ?? []
  const isOpen = (course: TargetLanguageModel) =>
    ofSponsor.length > 0
      ? ofSponsor.some(({ Language, Title }) => Language === course.getLanguage() && Title === course.getTitle())
      : course.isFeldor()
  // The learner's own words are no course on offer.
  const isOffered = catalogue.some(
    (course) =>
      course.getAvailable().includes(getCurrentLocale()) &&
      isOpen(course) &&
      !userCourses.some((own) => isSameCourse(own, course)),
  )
  return isOffered || (await findDeletedOwnCourses({ user, logger }, userCourses)).length > 0
}

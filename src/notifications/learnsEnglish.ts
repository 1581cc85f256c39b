import type { ApplicationStore } from '#/core/ApplicationStore'
import { isPersonalCourse } from '#/core/courseTitle'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'

/** Whether the user takes a course of English. Personal ones don't count. */
export async function learnsEnglish({ user, logger }: ApplicationStore): Promise<boolean> {
  try {
    const courses = await new LocalDatabaseService(logger).getUserLanguages(user)
    return courses.some((course) => course.getLanguage() === 'English' && !isPersonalCourse(course.getTitle()))
  } catch (error) {
    logger.logWarning(error)
    return false
  }
}

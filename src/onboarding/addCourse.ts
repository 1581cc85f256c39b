import type { ApplicationStore } from '#/core/ApplicationStore'
import { isPersonalCourse } from '#/core/courseTitle'
import { ERROR_IDS } from '#/core/errorIds'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { UserModel } from '#/core/records/UserModel'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import type { ChosenCourse } from './courseOffer'

/** Stores which topics of a course the user has. When the catalogue gets more, the course is offered again. */
export async function noteTopics(database: LocalDatabaseService, user: UserModel, { language, title }: ChosenCourse) {
  if (!(await database.getTargetLanguage(language, title)).getTopics()) return
  const topics = (await new AsyncStorageService().getTargetLanguagesTopics()) as Record<string, object> | null
  await database.addCourseTopics(user, language, title, Object.keys(topics?.[language + title] ?? {}))
}

/**
 * Puts the course among the learner's own, on this device, and makes it the current one. Fails when it can't be stored:
 * then the learner stays in the present one.
 */
export async function storeCourse({ user, logger }: ApplicationStore, course: ChosenCourse) {
  const database = new LocalDatabaseService(logger)
  await database.addUserLanguage(user, course.language, course.title)
  await new AsyncStorageService()
    .setCurrentCourse(course.language, course.title)
    .catch((error) => logger.logWarning(error))
  if (isPersonalCourse(course.title)) return
  await noteTopics(database, user, course).catch((error) => logger.logWarning(error, 'error_adding_new_language_local'))
}

/** Removes a course that couldn't be loaded, unless the learner had it `before`: new topics had it offered again. */
export async function dropCourse(
  store: ApplicationStore,
  { language, title }: ChosenCourse,
  before: readonly UserLanguageModel[] = [],
) {
  const { user, logger, stateContainer } = store
  try {
    const active = stateContainer.getState().userCourses.activeUserCourse?.userLanguage
    if (active) await new AsyncStorageService().setCurrentCourse(active.getLanguage(), active.getTitle())
    if (before.some((course) => course.getLanguage() === language && course.getTitle() === title)) return
    await new LocalDatabaseService(logger).deleteUserLanguage(user.getId(), language, title)
    void store.requestSync(user)
  } catch (error) {
    logger.logWarning(error, ERROR_IDS.COURSES_DELETE_COURSE_03)
  }
}

/** Tells the cloud of a new course, and sets the goals that come with it. Never rejects. */
export async function announceCourse(store: ApplicationStore, { language, title }: ChosenCourse) {
  const { user, logger, sponsor, contentLoader, milestonesService } = store
  void store.requestSync(user)
  try {
    await contentLoader.loadMilestones(sponsor?.getSponsorID() ?? 0)
    await milestonesService.checkAndSetReachedMilestones(language, title)
  } catch (error) {
    logger.logWarning(error)
  }
}

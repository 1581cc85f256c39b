import type { ApplicationStore } from '#/core/ApplicationStore'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import type { ChosenCourse } from './courseOffer'

/** Puts the course among the learner's own, on this device. Fails when it can't be stored. */
export async function storeCourse({ user, logger }: ApplicationStore, { language, title, topics }: ChosenCourse) {
  const database = new LocalDatabaseService(logger)
  await database.addUserLanguage(user, language, title)
  await database
    .addCourseTopics(user, language, title, topics)
    .catch((error) => logger.logWarning(error, 'error_adding_new_language_local'))
}

/** Sets the goals that come with a new course, and tells the cloud of it. Nobody waits for it. */
export async function announceCourse(store: ApplicationStore, { language, title }: ChosenCourse) {
  const { user, logger, sponsor, contentLoader, milestonesService } = store
  try {
    await contentLoader.loadMilestones(sponsor?.getSponsorID() ?? 0)
    await milestonesService.checkAndSetReachedMilestones(language, title)
  } catch (error) {
    logger.logWarning(error)
  }
  await store.requestUpload(user)
}

import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { PersonalCourse } from '#/core/SharedStorageService'
import type { UserContext } from '#/people/friendCard'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'

/** The courses of own words that the learner has deleted: the device keeps the words, and no catalogue offers them. */
export async function findDeletedOwnCourses(
  { user, logger }: UserContext,
  userLanguages: readonly UserLanguageModel[],
): Promise<PersonalCourse[]> {
  const own = await new LocalDatabaseService(logger).getOwnCourses(user.getFirebaseId())
  return own.filter(
    ({ language, title }) => !userLanguages.some((one) => one.getLanguage() === language && one.getTitle() === title),
  )
}

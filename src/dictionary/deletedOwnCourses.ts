import { personalTitle } from '#/core/courseTitle'
import { LanguageTables } from '#/core/LanguageTables'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { Learner } from '#/people/friendCard'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { PERSONAL } from './writeSense'

interface OwnCourse {
  language: string
  title: string
}

/** The courses of own words that the learner has deleted: the device keeps the words, and no catalogue offers them. */
export async function findDeletedOwnCourses(
  { user, logger }: Learner,
  userLanguages: readonly UserLanguageModel[],
): Promise<OwnCourse[]> {
  const firebaseId = user.getFirebaseId()
  if (!firebaseId) return []
  const title = personalTitle(firebaseId, PERSONAL)
  const taken = new Set(userLanguages.filter((one) => one.getTitle() === title).map((one) => one.getLanguage()))
  const languages = Object.keys(LanguageTables.LLONGTOL).filter((language) => !taken.has(language))
  const database = new LocalDatabaseService(logger)
  const hasWords = await Promise.all(languages.map((language) => database.checkDatabaseExists(language + title)))
  return languages.filter((_, index) => hasWords[index]).map((language) => ({ language, title }))
}

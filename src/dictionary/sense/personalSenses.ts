import { BRIEFLY, whileConnected } from '#/backend/database'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { isPersonalCourse, PERSONAL } from '#/core/courseTitle'
import { isCurrentUser } from '#/core/isCurrentUser'
import { LanguageTables } from '#/core/LanguageTables'
import type { UserModel } from '#/core/records/UserModel'
import { SharedStorageService } from '#/core/SharedStorageService'
import { loadUserCourses } from '#/core/state/actions'
import type { UserContext } from '#/people/friendCard'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { identifierOf, interfaceCode, type SearchedWord } from '../senses'
import type { DictionarySense } from '../VerbaroService'
import { type Added, writeSense } from '../writeSense'

/** The learner's words in personal courses, one course for each language. */

const { ATOL, LLONGTOL, LTOLLONG } = LanguageTables

/** Returns those of the languages whose personal course the learner still has. */
export async function filterLearnt({ user, logger }: UserContext, codes: string[]): Promise<string[]> {
  if (codes.length === 0) return codes
  const courses = await new LocalDatabaseService(logger).getUserLanguages(user)
  return codes.filter((code) =>
    courses.some((course) => isPersonalCourse(course.getTitle()) && LLONGTOL[course.getLanguage()] === code),
  )
}

/** The codes of the languages whose personal courses have the sense. */
export const languagesWith = async (learner: UserContext, sense: DictionarySense): Promise<string[]> =>
  filterLearnt(
    learner,
    await new SharedStorageService().isWordIdentifierInIndices(learner.user.getFirebaseId(), identifierOf(sense)),
  )

/** Writes the sense into the personal courses of these languages, as far as it can be. */
export async function addSense(
  { user, logger }: ApplicationStore,
  sense: DictionarySense,
  searched: SearchedWord,
  link: string,
  languageNames: readonly string[],
): Promise<Added> {
  const service = new FirebaseDatabaseService(user, logger)
  const added = await writeSense(sense, searched, link, languageNames, (language, identifier, word) =>
    whileConnected(service.addToDictionary(user.getFirebaseId(), language, PERSONAL, identifier, word), BRIEFLY),
  )
  for (const failure of added.failures) logger.logWarning(failure)
  return added
}

/** Brings what was written into the courses of this device; pictures and sounds follow. */
export async function importSenses(
  store: ApplicationStore,
  user: UserModel,
  languages: readonly string[],
): Promise<void> {
  const { logger } = store
  const service = new FirebaseDatabaseService(user, logger)
  const courses = languages.map((language) => ({ language, title: PERSONAL }))
  await whileConnected(service.syncDictionary(user, courses, false), BRIEFLY)
  service.syncDictionary(user, courses, true).catch((error) => logger.logWarning(error))
  // The user's other devices need to know of a new course.
  void store.requestSync(user)
  reloadCourses(store, user)
}

/** The courses' cards show how many points there are. */
function reloadCourses(store: ApplicationStore, user: UserModel) {
  if (isCurrentUser(store, user)) store.stateContainer.dispatch(loadUserCourses(user, true))
}

export async function removeSense(store: ApplicationStore, sense: DictionarySense, code: string) {
  const { user, logger } = store
  const language = LTOLLONG[code]
  if (!language) return
  const service = new FirebaseDatabaseService(user, logger)
  const remove = async () => {
    await service.removeFromDictionary(user.getFirebaseId(), language, PERSONAL, identifierOf(sense))
    await service.syncDictionary(user, [{ language, title: PERSONAL }], false)
  }
  await whileConnected(remove(), BRIEFLY)
  // Other devices forget what was learnt of it.
  void store.requestSync(user)
  reloadCourses(store, user)
}

/** Returns what a report on the sense's translation into a language is about. `nameOf` returns the name of a code. */
export function reportOf(
  sense: DictionarySense,
  searched: SearchedWord,
  languageName: string,
  userLocale: string,
  nameOf: (code: string) => string,
) {
  // A word isn't translated into its own language: then the learner means the translation that they read.
  const isOwn = languageName === searched.language
  const code = isOwn ? interfaceCode(userLocale) : (ATOL[languageName] ?? '')
  const translation = sense.translations?.[LanguageTables.LTOA[code] ?? '']?.[0]
  return {
    dbPath: 'DictionaryReports',
    wordToBeReported: translation || searched.word,
    searchWord: searched.word,
    language: nameOf(code),
    title: sense.translationServices?.[languageName] ?? sense.dictionary,
    searchLanguage: nameOf(ATOL[searched.language] ?? ''),
  }
}

import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { runExclusive } from '#/basics/runExclusive'
import { AppConfig } from '#/core/AppConfig'
import { isPersonalCourse, PERSONAL } from '#/core/courseTitle'
import { LanguageTables } from '#/core/LanguageTables'
import { showMessage } from '#/core/showMessage'
import type { UserContext } from '#/people/friendCard'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { VerbaroService } from './VerbaroService'

interface Translated {
  /** Of the courses that have personal words, as the cloud writes them. */
  languages: string[]
  notFound: number
}

const NOTHING: Translated = { languages: [], notFound: 0 }
const entries = new AsyncStorageService()

/** Stores that the personal words need translations into a language, until the dictionary has answered for each word. */
export const noteMissingTranslations = ({ user }: UserContext, code: string): Promise<void> =>
  entries.setAwaitedTranslations(user.getId(), code)

/** Adds missing translations to the personal words. Offline, it waits for a connection. */
export function translateOwnWords({ user, logger }: UserContext): Promise<Translated> {
  const [id, firebaseId] = [user.getId(), user.getFirebaseId()]
  return runExclusive(`own translations ${id}`, async () => {
    const code = await entries.getAwaitedTranslations(id)
    if (!code || !firebaseId) return NOTHING
    const isStillWanted = async () => (await entries.getAwaitedTranslations(id)) === code
    const cloud = new FirebaseDatabaseService(user, logger)
    const dictionary = new VerbaroService(logger)
    const { translations, languages } = await cloud.getMissingTranslations(firebaseId, `Trans${code}`)
    let notFound = 0
    let hasFailed = false
    for (const { WordIdentifier, Language } of translations) {
      if (!(await isStillWanted())) return NOTHING
      const key = `verbaro_${WordIdentifier.replace(AppConfig.FIREBASE_DB_IDENTIFIER_REGEX, '_')}`
      try {
        const sense = await dictionary.sense(WordIdentifier, [code])
        const translation = sense?.translations?.[LanguageTables.LTOA[code] ?? '']?.[0]
        if (translation)
          await cloud.addTranslationOfWord(firebaseId, Language, PERSONAL, key, `Trans${code}`, translation)
        else notFound++
      } catch (error) {
        logger.logInfo(error)
        hasFailed = true
      }
    }
    if (!hasFailed && (await isStillWanted())) await entries.setAwaitedTranslations(id, '')
    return { languages, notFound: hasFailed ? 0 : notFound }
  })
}

/** Says how many words have stayed without a translation, and brings the others onto the device. */
export async function finishTranslations(
  { user, logger }: UserContext,
  translations: Promise<Translated>,
): Promise<void> {
  // Made before the wait: it must not sign a former user in again.
  const cloud = new FirebaseDatabaseService(user, logger)
  try {
    const { languages, notFound } = await translations
    if (notFound > 0)
      showMessage(
        'ALERT__VERBARO_WORD_TRANSLATIONS_NOT_FOUND_TITLE',
        'ALERT__VERBARO_WORD_TRANSLATIONS_NOT_FOUND_DESC',
        { translationsCount: notFound },
      )
    // Courses that the learner has given up aren't added again.
    const learnt = (await new LocalDatabaseService(logger).getUserLanguages(user))
      .filter((course) => isPersonalCourse(course.getTitle()))
      .map((course) => course.getLanguage())
    const courses = languages
      .map((key) => ({ language: LanguageTables.REGEX_LANG[key] ?? key, title: PERSONAL }))
      .filter(({ language }) => learnt.includes(language))
    if (courses.length > 0) await cloud.syncDictionary(user, courses, false)
  } catch (error) {
    logger.logWarning(error)
  }
}

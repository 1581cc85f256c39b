import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { inTurn } from '#/basics/inTurn'
import { PromiseHelper } from '#/basics/PromiseHelper'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { dictionaryCode } from '#/core/dictionaryCode'
import { ERROR_IDS } from '#/core/errorIds'
import { LanguageTables } from '#/core/LanguageTables'
import type { UserModel } from '#/core/records/UserModel'
import { tell } from '#/core/tell'
import { VerbaroService } from '#/dictionary/VerbaroService'
import { PERSONAL } from '#/dictionary/writeSense'
import type { Learner } from '#/people/friendCard'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { getCurrentLocale, setCurrentLocale } from '#/texts/texts'
import { turnLayout } from '#/ui/layout/turnLayout'
import { reasonOf } from '#/ui/popups/tellFailure'

const LONGEST_WAIT = 20_000

/**
 * Makes another language that of the app and of the words' translations. `name` is what it calls itself. Whoever chooses
 * again while the cloud still works on the first choice ends that one.
 */
export async function selectDisplayLang(store: ApplicationStore, code: string, name: string): Promise<void> {
  const { user } = store
  if (!(await inTurn('display language', () => changeOnDevice(store, user, code, name)))) return
  // Without a connection they wait for one.
  const learner = { user, logger: store.logger }
  const translations = translateDictionary(learner, dictionaryCode(code))
  const areDone = Promise.allSettled([translations])
  // The restart that may follow would cut them short.
  if (store.isConnected) await PromiseHelper.withTimeout(areDone, LONGEST_WAIT)
  if (getCurrentLocale() !== code) return
  void turnLayout(code, { keep: () => new AsyncStorageService().saveLangKeyForRestart(code) })
  void finishDictionary(learner, translations)
}

async function changeOnDevice(store: ApplicationStore, user: UserModel, code: string, name: string): Promise<boolean> {
  const before = getCurrentLocale()
  await setCurrentLocale(code)
  try {
    await store.changeUser(user.getId(), (record) => record.setLocale(code))
  } catch (error) {
    store.logger.logWarning(error, ERROR_IDS.CHANGE_MOTHER_LANGUAGE_ON_LOCALE_SELECT_02)
    await setCurrentLocale(before)
    tell('ALERT__COULD_NOT_CHANGE_LOCALE_TITLE', reasonOf(error, 'ALERT__COULD_NOT_CHANGE_LOCALE_MESSAGE'), {
      language: name,
    })
    return false
  }
  return true
}

interface Translated {
  /** Of the courses that have personal words, as the cloud writes them. */
  languages: string[]
  notFound: number
}

/** Gives the personal words their translations in the new language. */
async function translateDictionary({ user, logger }: Learner, code: string): Promise<Translated> {
  const firebaseId = user.getFirebaseId()
  if (!firebaseId) return { languages: [], notFound: 0 }
  const cloud = new FirebaseDatabaseService(user, logger)
  const dictionary = new VerbaroService(logger)
  const { translations, languages } = await cloud.getMissingTranslations(firebaseId, `Trans${code}`)
  let notFound = 0
  for (const { WordIdentifier, Language } of translations) {
    const sense = await dictionary.sense(WordIdentifier, [code])
    if (!sense) continue
    const translation = sense.translations?.[LanguageTables.LTOA[code] ?? '']?.[0]
    const key = `verbaro_${WordIdentifier.replace(AppConfig.FIREBASE_DB_IDENTIFIER_REGEX, '_')}`
    try {
      if (!translation) throw new Error(`The dictionary has no translation of ${WordIdentifier}`)
      await cloud.addTranslationOfWord(firebaseId, Language, PERSONAL, key, `Trans${code}`, translation)
    } catch (error) {
      logger.logInfo(error)
      notFound++
    }
  }
  return { languages, notFound }
}

/** Says which words have stayed without a translation, and brings the others onto the device. */
async function finishDictionary({ user, logger }: Learner, translations: Promise<Translated>) {
  // Made now: whoever signs out while the translations wait isn't signed in again.
  const cloud = new FirebaseDatabaseService(user, logger)
  try {
    const { languages, notFound } = await translations
    if (notFound > 0)
      tell('ALERT__VERBARO_WORD_TRANSLATIONS_NOT_FOUND_TITLE', 'ALERT__VERBARO_WORD_TRANSLATIONS_NOT_FOUND_DESC', {
        translationsCount: notFound,
      })
    const courses = languages.map((key) => ({ language: LanguageTables.REGEX_LANG[key] ?? key, title: PERSONAL }))
    if (courses.length > 0) await cloud.syncDictionary(user, courses, false)
  } catch (error) {
    logger.logWarning(error)
  }
}

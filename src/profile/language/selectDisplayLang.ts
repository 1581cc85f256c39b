import { PromiseHelper } from '#/basics/PromiseHelper'
import { runExclusive } from '#/basics/runExclusive'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { dictionaryCode } from '#/core/dictionaryCode'
import { ERROR_IDS } from '#/core/errorIds'
import type { UserModel } from '#/core/records/UserModel'
import { showMessage } from '#/core/showMessage'
import { finishTranslations, noteMissingTranslations, translateOwnWords } from '#/dictionary/ownTranslations'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { getCurrentLocale, setCurrentLocale } from '#/texts/texts'
import { turnLayout } from '#/ui/layout/turnLayout'
import { reasonOf } from '#/ui/popups/showFailure'

const LONGEST_WAIT = 20_000

/**
 * Changes the language of the app and of the words' translations. `name` is what it calls itself. Another choice ends
 * the work on translations for the former one.
 */
export async function selectDisplayLang(store: ApplicationStore, code: string, name: string): Promise<void> {
  const { user } = store
  if (!(await runExclusive('display language', () => changeOnDevice(store, user, code, name)))) return
  const learner = { user, logger: store.logger }
  await noteMissingTranslations(learner, dictionaryCode(code))
  const translations = translateOwnWords(learner)
  const settled = Promise.allSettled([translations])
  // The restart that may follow would cut them short.
  if (store.isConnected) await PromiseHelper.withTimeout(settled, LONGEST_WAIT)
  if (getCurrentLocale() !== code) return
  void turnLayout(code, { keep: () => new AsyncStorageService().saveLangKeyForRestart(code) })
  void finishTranslations(learner, translations)
}

async function changeOnDevice(store: ApplicationStore, user: UserModel, code: string, name: string): Promise<boolean> {
  const before = getCurrentLocale()
  await setCurrentLocale(code)
  try {
    await store.changeUser(user.getId(), (record) => record.setLocale(code))
  } catch (error) {
    store.logger.logWarning(error, ERROR_IDS.CHANGE_MOTHER_LANGUAGE_ON_LOCALE_SELECT_02)
    await setCurrentLocale(before)
    showMessage('ALERT__COULD_NOT_CHANGE_LOCALE_TITLE', reasonOf(error, 'ALERT__COULD_NOT_CHANGE_LOCALE_MESSAGE'), {
      language: name,
    })
    return false
  }
  return true
}

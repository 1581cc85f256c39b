import { ERROR_IDS } from '#/core/errorIds'
import { LanguageTables } from '#/core/LanguageTables'
import type { Logger } from '#/core/Logger'
import { SharedStorageService } from '#/core/SharedStorageService'

/** Adds a course's language to those of the dictionary. */
export async function addCourseLanguage(language: string, logger: Logger): Promise<void> {
  try {
    const shared = new SharedStorageService()
    await shared.setDictionaryLanguages([...(await shared.getDictionaryLanguages()), LanguageTables.LLONGTOL[language]])
  } catch (error) {
    logger.logWarning(error, ERROR_IDS.USER_NOT_INITIALIZED_01)
  }
}

import { AppConfig } from '#/core/AppConfig'
import { ErrorConstants } from '#/core/ErrorConstants'
import { exists } from '#/platform/files'
import { courseDatabase, type WordRow } from '#/storage/schema'
import type { ContentLoader } from '../ContentLoader'
import { mediaFields } from './courseFiles'

const checkedWords = 5

type CheckedWord = WordRow & { Phrase?: string }

/** Of words that read the same, all but the one with the highest id. */
function findDuplicates(words: readonly CheckedWord[]): number[] {
  const newest = new Map<string, number>()
  const duplicates: number[] = []
  for (const { ID, Word, Phrase } of words) {
    const text = `${Word}\n${Phrase}`
    const other = newest.get(text)
    if (other !== undefined) duplicates.push(Math.min(other, ID))
    newest.set(text, Math.max(other ?? 0, ID))
  }
  return duplicates
}

/** Looks through a course after each loading, and has it loaded again when files are missing. */
export const verification = {
  async _verifyContent(this: ContentLoader, language: string, title: string): Promise<void> {
    const { localDatabaseService: local, logger } = this
    if ((await local.getTargetLanguageWordsCount(language, title)) === 0) return
    let words: readonly CheckedWord[]
    try {
      // To look at only: copies of a large course would take longer than all the rest.
      words = await local.databaseConnector.lookAtTable<CheckedWord>(
        courseDatabase(language, title),
        AppConfig.TABLE_NAME_WORDS,
      )
    } catch (cause) {
      const { Message } = ErrorConstants.CONTENT_LOADER.COULD_NOT_LOAD_WORDS
      logger.logWarning(new Error(Message, { cause }), logger.ERROR_IDS.CONTENTLOADERCOMPONENT_VERIFY_CONTENT_01)
      throw new Error(Message)
    }
    await local.removeWordsAndProgresses(language, title, findDuplicates(words), this.user.getId())

    // Missing packages are retried later.
    if ((await this._getMissingPackages(language, title)).length > 0) return
    try {
      if (!(await this._hasFiles(language, title)))
        throw new Error(`Files do not exist for language: ${language} ${title}`)
    } catch (error) {
      logger.logError(error, logger.ERROR_IDS.CONTENTLOADERCOMPONENT_VERIFY_CONTENT_02)
      await this._resetVersion(language, title)
    }
  },

  /** Looks at a few words only. Rejects when the course has no others. */
  async _hasFiles(this: ContentLoader, language: string, title: string): Promise<boolean> {
    const words = await this.localDatabaseService.getNumberOfRandomWords(language, title, checkedWords)
    const files = words.flatMap((word) => mediaFields.map((field) => word[field] as string | null))
    return (await Promise.all(files.map((file) => !file || exists(file)))).every(Boolean)
  },

  /** Has the course loaded anew. Its words stay. */
  async _resetVersion(this: ContentLoader, language: string, title: string): Promise<void> {
    await this.localDatabaseService.resetWordsVersion(language, title)
  },
}

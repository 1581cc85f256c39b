import type { Progress } from '#/backend/FirebaseStorageService'
import type { ContentLoader } from '../ContentLoader'

/** Tells screens how far the loading is. There is one watcher at a time for errors, for all words and for each course. */
export const progress = {
  resetProgressAllWords(this: ContentLoader): void {
    this.progressAllWords = 0
    this.userLanguagesNumber = 1
    this.progressAllWordsLastUpdate = 0
  },

  addErrorWatcher(this: ContentLoader, watcher: (hasError: boolean) => void): void {
    watcher(this.hasError)
    this.setError = watcher
  },

  removeErrorWatcher(this: ContentLoader): void {
    this.setError = null
  },

  addProgressAllWordsWatcher(this: ContentLoader, watcher: Progress): void {
    this.progressAllWordsWatcher = watcher
    watcher(this.progressAllWords)
  },

  removeProgressAllWordsWatcher(this: ContentLoader): void {
    this.progressAllWordsWatcher = null
  },

  addProgressPerCourseWatcher(this: ContentLoader, language: string, title: string, watcher: Progress): void {
    this.progressPerCourseWatcher[language] ??= {}
    this.progressPerCourseWatcher[language][title] = watcher
    const share = this.progressPerCourse[language]?.[title]
    if (share) watcher(share)
  },

  removeProgressPerCourseWatcher(this: ContentLoader, language: string, title: string): void {
    delete this.progressPerCourseWatcher[language]?.[title]
  },

  _setProgressAllWords(this: ContentLoader, share: number): void {
    this.progressAllWordsWatcher?.(share)
    this.progressAllWords = share
  },

  /** Follows the download of one course's words. */
  _trackProgressAllWords(this: ContentLoader, share: number): void {
    // The user can learn already, and a screen that begins to watch now waits for nothing else.
    if (this.progressAllWords === 1) return
    // A download may report its end twice.
    if (share === 1 && this.progressAllWordsLastUpdate === 1) return
    const before = this.progressAllWordsLastUpdate < 1 ? this.progressAllWordsLastUpdate : 0
    const total = this.progressAllWords + (share - before) / this.userLanguagesNumber
    this.progressAllWordsLastUpdate = share
    // At 1 learners go on, but downloaded words still have to be stored.
    this._setProgressAllWords(Math.min(total, 0.99))
  },

  _setProgressForCourse(this: ContentLoader, language: string, title: string, share: number): void {
    this.progressPerCourse[language] ??= {}
    this.progressPerCourse[language][title] = share
    this.progressPerCourseWatcher[language]?.[title]?.(share)
  },

  _reportFailure(this: ContentLoader, error: unknown): void {
    this.failure = error
    this.hasError = true
    this.setError?.(true)
    this._logFailure(error)
  },

  _logFailure(this: ContentLoader, error: unknown): void {
    this.logger.logWarning(error, this.logger.ERROR_IDS.CONTENTLOADERCOMPONENT_START_LOADING_WORDS_FOR_USER_01)
  },
}

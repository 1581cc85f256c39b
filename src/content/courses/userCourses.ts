import { whileConnected } from '#/backend/database'
import { PromiseHelper } from '#/basics/PromiseHelper'
import { isPersonalCourse } from '#/core/courseTitle'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { UserModel } from '#/core/records/UserModel'
import { courseDatabase } from '#/storage/schema'
import type { ContentLoader } from '../ContentLoader'

/** Resolves when the catalogue was updated, or couldn't be. It says which version a course has to have. */
type Catalogue = Promise<unknown> | null | undefined

/** Milliseconds to wait for the words of further courses once one is ready. */
const patience = 3000

/** All courses of a user: the words of each of them, then pictures, sounds and newer versions. */
export const userCourses = {
  /**
   * Never rejects: a failure is told to the error watcher. Without a connection the loading goes on when there is one
   * again. Returns whether new words of the personal dictionary have come.
   */
  async loadCoursesAndWords(this: ContentLoader, user: UserModel, waitFor?: Catalogue): Promise<boolean> {
    this.hasError = false
    this.hasLoadedContent = false
    this.progressAllWords = 0
    const loadStructure = async () => {
      await waitFor
      if (await this._loadTopicsAndSubtopicsForUserCourses(user)) this.onNewContent(user)
    }
    const parts = [loadStructure(), this._loadWordsForUser(user, waitFor)]
    await Promise.all(parts.map((part) => part.catch((error) => this._reportFailure(error))))
    return this.hasLoadedContent
  },

  async _loadWordsForUser(this: ContentLoader, user: UserModel, waitFor: Catalogue): Promise<void> {
    let courses = await this.localDatabaseService.getUserLanguages(user)
    if (await this.addNewPersonalCourses(user, courses))
      courses = await this.localDatabaseService.getUserLanguages(user)
    for (const course of courses) {
      this.progressPerCourse[course.getLanguage()] ??= {}
      this.progressPerCourse[course.getLanguage()][course.getTitle()] = 0
    }
    this.userLanguagesNumber = courses.length

    const hasWords = await Promise.all(courses.map((course) => this._hasWords(user, course)))
    // These can be learnt at once, also without a connection.
    const ready = courses.filter((_, index) => hasWords[index])
    const missing = courses.filter((_, index) => !hasWords[index])
    let tellFirst = () => {}
    const first = new Promise<void>((resolve) => {
      tellFirst = resolve
    })
    if (ready.length > 0) tellFirst()
    let failure: unknown
    const load = async (course: UserLanguageModel) => {
      try {
        await waitFor
        await this._loadMissingWords(user, course)
        ready.push(course)
        if (this.progressAllWords < 1) this._setProgressAllWords(Math.min(ready.length / courses.length, 0.99))
        tellFirst()
        this.onNewContent(user)
      } catch (error) {
        failure = error
        this._logFailure(error)
      }
    }
    // All at once: one that can't be had doesn't keep the others back.
    const words = Promise.all(missing.map(load))

    const firstCourse = Promise.race([first, words])
    whileConnected(firstCourse).catch((error) => this._reportFailure(error))
    await firstCourse
    // Once one course is ready, wait at most `patience` for the others.
    await PromiseHelper.withTimeout(words, patience)
    if (ready.length > 0 || courses.length === 0) this._setProgressAllWords(1)
    else this._reportFailure(failure)
    // Don't wait for the files of the other courses, which may take minutes: a screen may be waiting for these words.
    const secondTry = words.then(() => Promise.all(missing.filter((course) => !ready.includes(course)).map(load)))

    await waitFor
    const early = [...ready]
    await this._updateCourses(user, early)
    await secondTry
    await this._updateCourses(
      user,
      ready.filter((course) => !early.includes(course)),
    )
  },

  async _loadMissingWords(this: ContentLoader, user: UserModel, course: UserLanguageModel): Promise<void> {
    if (isPersonalCourse(course.getTitle())) await this._syncPersonalCourse(user, course, false)
    else await this.loadCourseInitially(course, true)
  },

  /** Updates one course after the other. After a failure, which is logged, its words can still be learnt. */
  async _updateCourses(this: ContentLoader, user: UserModel, courses: readonly UserLanguageModel[]): Promise<void> {
    for (const course of courses) {
      const name = `update of ${course.getLanguage()}${course.getTitle()}`
      await this._share(name, () => this._updateUserLanguage(user, course)).catch((error) => this._logFailure(error))
    }
  },

  async _hasWords(this: ContentLoader, user: UserModel, course: UserLanguageModel): Promise<boolean> {
    const [language, title] = [course.getLanguage(), course.getTitle()]
    if (isPersonalCourse(title)) {
      const lastUpdate = await this.asyncStorageService.getLastDictionaryUpdate(user.getFirebaseId(), language, title)
      // A list whose files were lost is imported again, but still has its words.
      return lastUpdate > 0 || this.localDatabaseService.checkDatabaseExists(courseDatabase(language, title))
    }
    return this.localDatabaseService.hasWords(language, title)
  },

  async _updateUserLanguage(this: ContentLoader, user: UserModel, course: UserLanguageModel): Promise<void> {
    const [language, title] = [course.getLanguage(), course.getTitle()]
    if (isPersonalCourse(title)) {
      await this._recallLostFiles(language, title)
      await this._syncPersonalCourse(user, course, true)
    } else {
      const catalogueEntry = await this.localDatabaseService.getTargetLanguage(language, title)
      const [installed] = await this.localDatabaseService.checkForWordsVersion(language, title)
      const version = Number(installed?.Version) || 0
      const isComplete = installed && (await this._completePackages(language, title))
      if (!isComplete) await this.loadCourseInitially(course)
      else if (version < catalogueEntry.getVersion()) {
        await this._updateWords(course, version)
        this.onNewContent(user)
      }
      await this._verifyContent(language, title)
    }
    this._setProgressForCourse(language, title, 1)
  },
}

import { whileConnected } from '#/backend/database'
import { isPersonalCourse } from '#/core/courseTitle'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { UserModel } from '#/core/records/UserModel'
import type { ContentLoader } from '../ContentLoader'

/** The common data, whose catalogue tells what a course has to have. */
type CommonData = Promise<unknown> | null | undefined

/** How long somebody who could be learning waits for a connection, in milliseconds. */
const shortPatience = 3000

/** All courses of a user, one after the other: the words of each of them, then pictures, sounds and newer versions. */
export const userCourses = {
  /**
   * Never rejects: a failure is told to the error watcher. Without a connection the loading goes on when there is one
   * again. Gives true when new words of the personal dictionary have come.
   */
  async loadCoursesAndWords(this: ContentLoader, user: UserModel, waitFor?: CommonData): Promise<boolean> {
    this.hasError = false
    this.hasLoadedContent = false
    this.progressAllWords = 0
    const loadStructure = async () => {
      await waitFor
      if (await this._loadTopicsAndSubtopicsForUserCourses(user)) this.tellNewTopics(user)
    }
    const parts = [loadStructure(), this._loadWordsForUser(user, waitFor)]
    await Promise.all(parts.map((part) => part.catch((error) => this._reportFailure(error))))
    return this.hasLoadedContent
  },

  async _loadWordsForUser(this: ContentLoader, user: UserModel, waitFor: CommonData): Promise<void> {
    let courses = await this.localDatabaseService.getUserLanguages(user)
    if (await this.addNewPersonalCourses(user, courses))
      courses = await this.localDatabaseService.getUserLanguages(user)
    for (const course of courses) {
      this.progressPerCourse[course.getLanguage()] ??= {}
      this.progressPerCourse[course.getLanguage()][course.getTitle()] = 0
    }
    this.userLanguagesNumber = courses.length

    const hasWords = await Promise.all(courses.map((course) => this._hasWords(user, course)))
    const missing = courses.filter((_, index) => !hasWords[index])
    const words = this._loadMissingWords(user, missing, waitFor)
    // A learner may be waiting for them; whoever has other courses waits a moment only, and goes on with those.
    const canLearn = missing.length < courses.length
    whileConnected(words, canLearn ? shortPatience : undefined).catch((error) => {
      if (canLearn) this._setProgressAllWords(1)
      else this._reportFailure(error)
    })
    await words
    await waitFor
    await this._forEachCourse(courses, (course) =>
      this._share(`update of ${course.getLanguage()}${course.getTitle()}`, () =>
        this._updateUserLanguage(user, course),
      ),
    )
  },

  /** Courses that have words aren't among these: they can be learnt at once, also without a connection. */
  async _loadMissingWords(
    this: ContentLoader,
    user: UserModel,
    courses: readonly UserLanguageModel[],
    waitFor: CommonData,
  ): Promise<void> {
    const present = this.userLanguagesNumber - courses.length
    let done = present
    const areComplete = await this._forEachCourse(
      courses,
      async (course) => {
        await waitFor
        if (isPersonalCourse(course.getTitle())) await this._syncPersonalCourse(user, course, false)
        else await this.loadCourseInitially(course, true)
        done++
        if (this.progressAllWords < 1) this._setProgressAllWords(Math.min(done / this.userLanguagesNumber, 0.99))
      },
      present > 0 ? (error) => this._logFailure(error) : undefined,
    )
    if (areComplete || present > 0) this._setProgressAllWords(1)
  },

  /** Does the work for every course, also when it fails for one. Gives true when it has failed for none. */
  async _forEachCourse(
    this: ContentLoader,
    courses: readonly UserLanguageModel[],
    work: (course: UserLanguageModel) => Promise<void>,
    onFailure = (error: unknown) => this._reportFailure(error),
  ): Promise<boolean> {
    let hasFailed = false
    for (const course of courses) {
      await work(course).catch((error) => {
        hasFailed = true
        onFailure(error)
      })
    }
    return !hasFailed
  },

  async _hasWords(this: ContentLoader, user: UserModel, course: UserLanguageModel): Promise<boolean> {
    const [language, title] = [course.getLanguage(), course.getTitle()]
    if (isPersonalCourse(course.getTitle()))
      return (await this.asyncStorageService.getLastDictionaryUpdate(user.getFirebaseId(), language, title)) > 0
    return this.localDatabaseService.hasWords(language, title)
  },

  async _updateUserLanguage(this: ContentLoader, user: UserModel, course: UserLanguageModel): Promise<void> {
    const [language, title] = [course.getLanguage(), course.getTitle()]
    if (isPersonalCourse(course.getTitle())) await this._syncPersonalCourse(user, course, true)
    else {
      const catalogueEntry = await this.localDatabaseService.getTargetLanguage(language, title)
      const [installed] = await this.localDatabaseService.checkForWordsVersion(language, title)
      const version = Number(installed?.Version) || 0
      const isComplete = installed && (await this._completePackages(language, title))
      if (!isComplete) await this.loadCourseInitially(course)
      else if (version < catalogueEntry.getVersion()) await this._updateWords(course, version)
      await this._verifyContent(language, title)
    }
    this._setProgressForCourse(language, title, 1)
  },
}

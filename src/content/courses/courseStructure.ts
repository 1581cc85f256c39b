import { isPersonalCourse } from '#/core/courseTitle'
import type { UserModel } from '#/core/records/UserModel'
import type { ContentLoader } from '../ContentLoader'

/** The topics and subtopics into which courses are divided. */
export const courseStructure = {
  /** Returns the courses whose topics are on the device, up to date as of the last sync. */
  async _findSynced(this: ContentLoader, firebaseId: string, courseKeys: readonly string[]): Promise<string[]> {
    const { courses } = await this.asyncStorageService.getTopicSync(firebaseId)
    const topics = await Promise.all(courseKeys.map((key) => this.localDatabaseService.getTopics(key)))
    return courseKeys.filter((key, index) => topics[index].length > 0 && courses.includes(key))
  },

  /**
   * Loads the topics that have changed since the last sync; for this, pass all courses that have been synced before. With
   * 0 for `since`, loads all topics of those courses that are new. Returns whether any topics have come.
   */
  syncTopicsAndSubtopics(
    this: ContentLoader,
    firebaseId: string,
    courseKeys: readonly string[],
    since?: number,
  ): Promise<boolean> {
    const name = `topics of ${firebaseId} ${courseKeys} ${since}`
    return this._share(name, () => this._syncTopics(firebaseId, courseKeys, since))
  },

  async _syncTopics(
    this: ContentLoader,
    firebaseId: string,
    courseKeys: readonly string[],
    since?: number,
  ): Promise<boolean> {
    const { asyncStorageService: values, firebaseDatabaseService: cloud, localDatabaseService: local } = this
    const last = await values.getTopicSync(firebaseId)
    if (since === 0) {
      const synced = await this._findSynced(firebaseId, courseKeys)
      courseKeys = courseKeys.filter((key) => !synced.includes(key))
      if (courseKeys.length === 0) return false
    }
    const [topics, subtopics] = await Promise.all([
      cloud.getTopicsSince(since ?? last.topics, courseKeys),
      cloud.getSubtopicsSince(since ?? last.subtopics, courseKeys),
    ])
    const newest = { topics: await local.updateTopics(topics), subtopics: await local.updateSubtopics(subtopics) }
    if (since === undefined || last.courses.length === 0)
      await values.setTopicSync(firebaseId, {
        courses: courseKeys,
        topics: Math.max(last.topics, newest.topics),
        subtopics: Math.max(last.subtopics, newest.subtopics),
      })
    // The times stay, as the other courses may have changed since then.
    else await values.setTopicSync(firebaseId, { ...last, courses: [...new Set([...last.courses, ...courseKeys])] })
    return topics.length + subtopics.length > 0
  },

  /** Returns whether any have come. */
  async _loadTopicsAndSubtopicsForUserCourses(this: ContentLoader, user: UserModel): Promise<boolean> {
    const courses = await this.localDatabaseService.getUserLanguages(user)
    const keys = courses
      // Words of one's own have no topics.
      .filter((course) => course.getLanguage() && course.getTitle() && !isPersonalCourse(course.getTitle()))
      .map((course) => course.getLanguage() + course.getTitle())
    const others = await this._findSynced(user.getFirebaseId(), keys)
    const added = keys.filter((key) => !others.includes(key))
    const hasNews = others.length > 0 && (await this.syncTopicsAndSubtopics(user.getFirebaseId(), others))
    // Another device may have added a course whose topics are older than the last sync.
    const hasNew = added.length > 0 && (await this.syncTopicsAndSubtopics(user.getFirebaseId(), added, 0))
    return hasNews || hasNew
  },
}

import { isPersonalCourse } from '#/core/courseTitle'
import type { UserModel } from '#/core/records/UserModel'
import type { ContentLoader } from '../ContentLoader'

/** The topics and subtopics into which courses are divided. */
export const courseStructure = {
  /**
   * Takes the keys of courses, and a time when other changes than those since the last sync are wanted. Gives true when it
   * has brought any.
   */
  async syncTopicsAndSubtopics(
    this: ContentLoader,
    firebaseId: string,
    courseKeys: readonly string[],
    since?: number,
  ): Promise<boolean> {
    const { asyncStorageService: values, firebaseDatabaseService: cloud, localDatabaseService: local } = this
    // A sync that brought nothing stores 0, so that the next one repairs what a sync of single courses has skipped.
    const syncTopics = async () => {
      const topics = await cloud.getTopicsSince(since ?? (await values.getLastTopicSyncTime(firebaseId)), courseKeys)
      await values.setLastTopicSyncTime(firebaseId, await local.updateTopics(topics))
      return topics.length > 0
    }
    const syncSubtopics = async () => {
      const time = since ?? (await values.getLastSubtopicSyncTime(firebaseId))
      const subtopics = await cloud.getSubtopicsSince(time, courseKeys)
      await values.setLastSubtopicSyncTime(firebaseId, await local.updateSubtopics(subtopics))
      return subtopics.length > 0
    }
    const topics = syncTopics()
    // Its failure counts below.
    topics.catch(() => {})
    const hasSubtopics = await syncSubtopics()
    return (await topics) || hasSubtopics
  },

  /** Gives true when it has brought any. */
  async _loadTopicsAndSubtopicsForUserCourses(this: ContentLoader, user: UserModel): Promise<boolean> {
    const courses = await this.localDatabaseService.getUserLanguages(user)
    const keys = courses
      // Words of one's own have no topics: to look for them would have all others fetched anew each time.
      .filter((course) => course.getLanguage() && course.getTitle() && !isPersonalCourse(course.getTitle()))
      .map((course) => course.getLanguage() + course.getTitle())
    const topics = await Promise.all(keys.map((key) => this.localDatabaseService.getTopics(key)))
    const added = keys.filter((_, index) => topics[index].length === 0)
    const others = keys.filter((key) => !added.includes(key))
    const hasNews = others.length > 0 && (await this.syncTopicsAndSubtopics(user.getFirebaseId(), others))
    // Another device may have added a course whose topics are older than the last sync.
    const hasNew = added.length > 0 && (await this.syncTopicsAndSubtopics(user.getFirebaseId(), added, 0))
    return hasNews || hasNew
  },
}

import { isPersonalCourse } from '#/core/courseTitle'
import type { UserModel } from '#/core/records/UserModel'
import type { ContentLoader } from '../ContentLoader'

/** The topics and subtopics into which courses are divided. */
export const courseStructure = {
  /** Takes the keys of courses, and a time when other changes than those since the last sync are wanted. */
  async syncTopicsAndSubtopics(
    this: ContentLoader,
    firebaseId: string,
    courseKeys: readonly string[],
    since?: number,
  ): Promise<void> {
    const { asyncStorageService: values, firebaseDatabaseService: cloud, localDatabaseService: local } = this
    // A sync that brought nothing stores 0, so that the next one repairs what a sync of single courses has skipped.
    const syncTopics = async () => {
      const topics = await cloud.getTopicsSince(since ?? (await values.getLastTopicSyncTime(firebaseId)), courseKeys)
      await values.setLastTopicSyncTime(firebaseId, await local.updateTopics(topics))
    }
    const syncSubtopics = async () => {
      const time = since ?? (await values.getLastSubtopicSyncTime(firebaseId))
      const subtopics = await cloud.getSubtopicsSince(time, courseKeys)
      await values.setLastSubtopicSyncTime(firebaseId, await local.updateSubtopics(subtopics))
    }
    const topics = syncTopics()
    // Its failure counts below.
    topics.catch(() => {})
    await syncSubtopics()
    await topics
  },

  /** Gives true when a course that had none has its topics now. */
  async _loadTopicsAndSubtopicsForUserCourses(this: ContentLoader, user: UserModel): Promise<boolean> {
    const courses = await this.localDatabaseService.getUserLanguages(user)
    const keys = courses
      // Words of one's own have no topics: to look for them would have all others fetched anew each time.
      .filter((course) => course.getLanguage() && course.getTitle() && !isPersonalCourse(course.getTitle()))
      .map((course) => course.getLanguage() + course.getTitle())
    const findWithoutTopics = async (courseKeys: string[]) => {
      const topics = await Promise.all(courseKeys.map((key) => this.localDatabaseService.getTopics(key)))
      return courseKeys.filter((_, index) => topics[index].length === 0)
    }
    const added = await findWithoutTopics(keys)
    const others = keys.filter((key) => !added.includes(key))
    if (others.length > 0) await this.syncTopicsAndSubtopics(user.getFirebaseId(), others)
    // Another device may have added a course whose topics are older than the last sync.
    if (added.length > 0) await this.syncTopicsAndSubtopics(user.getFirebaseId(), added, 0)
    return (await findWithoutTopics(added)).length < added.length
  },
}

import { AppConfig } from '#/core/AppConfig'
import type { Logger } from '#/core/Logger'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { WordModel } from '#/core/records/WordModel'
import { isOnDevice } from '#/exercises/cards/wordFiles'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { findLocks, type Lockable, loadSubtopics, markLocks } from './locks'
import { getNewWordsFromSubtopic, getNextWordsForTraining } from './nextWords'

const { IMAGES, SOUNDS } = AppConfig.PACKAGE_TYPES

/** What of a course's topics is open, and what the learner meets next in them. */
export const TopicsHelper = {
  /** Notes on each topic whether it is locked. `lockedReasonTopic` is what opens it. */
  checkPreRequisites: <Topic extends Lockable>(topics: Topic[]): Topic[] => markLocks(topics, 'lockedReasonTopic'),
  getNewWordsFromSubtopic,
  getNextWordsForTraining,
}

export const SubtopicsHelper = {
  /** Notes on each subtopic whether it is locked. `lockedReasonSubtopic` is what opens it. */
  checkPreRequisites: <Subtopic extends Lockable>(subtopics: Subtopic[]): Subtopic[] =>
    markLocks(subtopics, 'lockedReasonSubtopic'),

  getAllLockedSubtopics: (subtopics: readonly Lockable[]): string[] =>
    [...findLocks(subtopics).keys()].map(({ id }) => id),

  loadSubtopics,

  /** Whether the pictures and sounds of all these words are on the device. */
  async checkContentFullyDownloaded(words: readonly WordModel[]): Promise<boolean> {
    for (const word of words) {
      const files = [word.getPicture(), word.getSoundfile()].filter(Boolean)
      if ((await Promise.all(files.map(isOnDevice))).includes(false)) return false
    }
    return true
  },

  /** Whether these words wait for a package of pictures or sounds. What is in none of them never comes. */
  async isDownloadUnfinished(logger: Logger, course: UserLanguageModel, words: readonly WordModel[]): Promise<boolean> {
    if (await SubtopicsHelper.checkContentFullyDownloaded(words)) return false
    const database = new LocalDatabaseService(logger)
    const packages = await Promise.all(
      [IMAGES, SOUNDS].map((type) => database.getDownloadablePackages(course.getLanguage(), course.getTitle(), type)),
    )
    return packages.flat().some(({ Downloaded }) => !Downloaded)
  },
}

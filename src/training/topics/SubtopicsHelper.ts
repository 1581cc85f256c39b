import type { WordModel } from '#/core/records/WordModel'
import { isOnDevice } from '#/exercises/cards/wordFiles'
import { findLocks, type Lockable, loadSubtopics, markLocks } from './locks'
import { getNewWordsFromSubtopic, getNextWordsForTraining } from './nextWords'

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
}

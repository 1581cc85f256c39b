import type { Logger } from '#/core/Logger'
import type { WordModel } from '#/core/records/WordModel'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import type { SubtopicRow } from '#/storage/catalogue'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { findLocks, markLocks } from './locks'
import { type CourseSubtopic, emptySubtopic, isLesson } from './subtopic'

const MOST_WORDS = 5

export interface NextWords {
  /** At most five, all of one subtopic. */
  wordsForTraining: WordModel[]
  /** Where the words or the lesson come from, or where the search ended. */
  currSubtopic: CourseSubtopic
  currTopicId: string
  useWordsFromPreviousSubtopic: boolean
  newWordsOtherTopic: boolean
  /** `currSubtopic` is a lesson that was never opened and has something to play: it comes next, in place of words. */
  isMultimedia: boolean
  /** `currSubtopic` is locked: nothing comes before it is open. */
  lockedSubtopic: boolean
}

/** Up to five words of a subtopic that the learner has never answered right, from `lowestId` on. */
export async function getNewWordsFromSubtopic(
  subtopic: SubtopicRow & { locked?: unknown },
  logger: Logger,
  userId: number,
  lowestId?: string,
): Promise<WordModel[]> {
  if (subtopic.locked || !subtopic.words) return []
  const words = await new LocalDatabaseService(logger).getWordsForSubtopic(subtopic, userId)
  const lowest = lowestId === undefined ? Number.NEGATIVE_INFINITY : Number(lowestId)
  return words.filter((word) => word.getPhase() === 1 && word.getId() >= lowest).slice(0, MOST_WORDS)
}

type FindNew = (subtopic: CourseSubtopic, lowestId?: string) => Promise<WordModel[]>

/**
 * What the learner meets next. It goes on after the word that was learnt last, through the subtopics that follow,
 * then through what was left out before, then, given a topic, through the course's other topics.
 */
export async function getNextWordsForTraining(
  subtopics: readonly CourseSubtopic[],
  userId: number,
  course: string,
  logger: Logger,
  passLocked = false,
  topicId = '',
): Promise<NextWords> {
  const result: NextWords = {
    wordsForTraining: [],
    currSubtopic: subtopics[0] ?? emptySubtopic,
    currTopicId: topicId,
    useWordsFromPreviousSubtopic: false,
    newWordsOtherTopic: false,
    isMultimedia: false,
    lockedSubtopic: false,
  }
  const phases = await new LocalDatabaseService(logger).getPhasesOfWords(userId, course)
  /** Reads words only where there are new ones: a learner may have finished most of the course. */
  const findNew: FindNew = async (subtopic, lowestId) =>
    subtopic.words?.some((id) => (phases.get(Number(id)) ?? 1) === 1)
      ? getNewWordsFromSubtopic(subtopic, logger, userId, lowestId)
      : []
  const lastWord = await new AsyncStorageService().getLastActivatedItemForTopic(userId, course, topicId)
  const start = Math.max(
    subtopics.findIndex(({ words }) => words?.includes(lastWord)),
    0,
  )

  for (const [index, subtopic] of subtopics.slice(start).entries()) {
    result.currSubtopic = subtopic
    if (subtopic.locked && !passLocked) return { ...result, lockedSubtopic: true }
    const { locked, progress, maxProgress } = subtopic
    if (!locked && isLesson(subtopic) && progress === 0 && maxProgress !== 0) return { ...result, isMultimedia: true }
    const lowestId = index === 0 ? lastWord : undefined
    result.wordsForTraining = await findNew(subtopic, lowestId)
    if (result.wordsForTraining.length > 0) return result
  }
  for (const subtopic of subtopics.slice(0, start + 1)) {
    result.currSubtopic = subtopic
    result.wordsForTraining = await findNew(subtopic)
    if (result.wordsForTraining.length > 0) return { ...result, useWordsFromPreviousSubtopic: true }
  }
  return topicId ? searchOtherTopics(result, userId, course, logger, findNew) : result
}

async function searchOtherTopics(result: NextWords, userId: number, course: string, logger: Logger, findNew: FindNew) {
  const database = new LocalDatabaseService(logger)
  const subtopics = await database.addSubtopicProgress(userId, course, await database.getSubtopics(course))
  const topics = await database.addTopicProgress(userId, course, await database.getTopics(course), subtopics)
  const own = Math.max(
    topics.findIndex(({ id }) => id === result.currTopicId),
    0,
  )
  const locks = findLocks(topics)
  for (const topic of [...topics.slice(own + 1), ...topics.slice(0, own)]) {
    if (locks.has(topic)) continue
    const parts = subtopics.filter(({ topicId }) => topicId === topic.id)
    for (const subtopic of markLocks(parts, 'lockedReasonSubtopic')) {
      result.currSubtopic = subtopic
      result.wordsForTraining = await findNew(subtopic)
      if (result.wordsForTraining.length > 0) return { ...result, currTopicId: topic.id, newWordsOtherTopic: true }
    }
  }
  return result
}

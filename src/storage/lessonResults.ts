import type { UserModel } from '#/core/records/UserModel'
import { AsyncStorageService } from './AsyncStorageService'
import { addPoints } from './activity'
import type { LocalDatabaseService } from './LocalDatabaseService'
import { userDatabase } from './schema'
import type { TableStore } from './TableStore'

/** The best result in each lesson that was played on this device. */
const LESSON_RESULTS = 'LessonResults'

interface ResultRow {
  ID: number
  Lesson: string
  Result: number
}

/** Keeps the better result, and returns the best one before. */
async function changeResult(
  service: LocalDatabaseService,
  user: UserModel,
  lesson: string,
  result: number,
  onGain: (store: TableStore, gain: number) => void,
): Promise<number> {
  const bestBefore = (await service.getLessonResults(user.getId())).get(lesson) ?? 0
  return service.databaseConnector.changeDatabase(userDatabase(user.getId()), (store) => {
    store.createTable(LESSON_RESULTS, ['Lesson', 'Result'])
    const bestHere = store.look<ResultRow>(LESSON_RESULTS, { Lesson: lesson })[0]?.Result ?? 0
    const best = Math.max(bestBefore, bestHere)
    if (result > best) {
      store.insertOrUpdate<ResultRow>(LESSON_RESULTS, { Lesson: lesson }, { Lesson: lesson, Result: result })
      onGain(store, result - best)
    }
    return best
  })
}

/** Learners' results in lessons without words: exercises, and films, recordings and articles, which they only open. */
export const lessonResults = {
  /** Adds what is better than before to the learner's points, in the same commit. Returns the best result before. */
  finishLesson(this: LocalDatabaseService, user: UserModel, lesson: string, result: number): Promise<number> {
    return changeResult(this, user, lesson, result, (store, gain) => addPoints(store, gain, 0))
  },

  /** For a film, a recording or an article: it brings no points. */
  async noteOpenedLesson(this: LocalDatabaseService, user: UserModel, lesson: string): Promise<void> {
    await this.checkUser(user.getId())
    await changeResult(this, user, lesson, 1, () => {})
  },

  /** The best ones, by lesson, also those of other devices. */
  async getLessonResults(this: LocalDatabaseService, userId: number): Promise<Map<string, number>> {
    const results = new Map(Object.entries(await new AsyncStorageService().getAllSubtopicProgress(userId)))
    for (const [lesson, result] of await this.getOwnLessonResults(userId))
      results.set(lesson, Math.max(result, Number(results.get(lesson)) || 0))
    return results
  },

  /** Those of this device, for the cloud. */
  async getOwnLessonResults(this: LocalDatabaseService, userId: number): Promise<Map<string, number>> {
    // Earlier versions noted them there.
    const results = new Map(Object.entries(await new AsyncStorageService().getUserSubtopicProgressToSync(userId)))
    const rows = await this.databaseConnector.lookAtTable<ResultRow>(userDatabase(userId), LESSON_RESULTS)
    for (const { Lesson, Result } of rows) results.set(Lesson, Math.max(Result, results.get(Lesson) ?? 0))
    return results
  },
}

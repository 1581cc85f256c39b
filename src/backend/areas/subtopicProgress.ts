import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { write } from '../database'
import type { FirebaseConnector } from '../FirebaseConnector'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'
import { path } from '../path'

const progressOf = (firebaseId: string, subtopicId: string) => path('users', firebaseId, 'subtopicProgress', subtopicId)

/** Progress in subtopics without words. What can't be sent waits on the device. */
export const subtopicProgress = {
  connector: {
    async setSubtopicProgress(
      this: FirebaseConnector,
      firebaseId: string,
      subtopicId: string,
      progress: number,
    ): Promise<true> {
      await this.attempt('setSubtopicProgress', () => write(progressOf(firebaseId, subtopicId), progress))
      return true
    },
  },

  service: {
    async setSubtopicProgress(
      this: FirebaseDatabaseService,
      id: number | string,
      firebaseId: string,
      subtopicId: string,
      progress: number,
    ): Promise<void> {
      const values = new AsyncStorageService()
      await values.setUserSubtopicProgress(id, subtopicId, progress)
      await values.setUserSubtopicProgressToSync(id, subtopicId, progress)
      await this.firebaseConnector.setSubtopicProgress(firebaseId, subtopicId, progress)
      await values.deleteUserSubtopicProgressToSync(id, subtopicId)
    },

    async syncSubtopicProgress(this: FirebaseDatabaseService, id: number | string, firebaseId: string): Promise<void> {
      try {
        const values = new AsyncStorageService()
        const waiting = Object.entries(await values.getUserSubtopicProgressToSync(id))
        if (waiting.length === 0) return
        await this.firebaseConnector.multiPathUpdate(
          Object.fromEntries(waiting.map(([subtopic, progress]) => [progressOf(firebaseId, subtopic), progress])),
        )
        for (const [subtopic] of waiting) await values.deleteUserSubtopicProgressToSync(id, subtopic)
      } catch (error) {
        this.logger.logWarning(error, 'error_syncing_subtopic_progress')
      }
    },
  },
}

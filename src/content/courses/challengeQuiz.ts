import { runExclusive } from '#/basics/runExclusive'
import type { ContentLoader } from '../ContentLoader'
import { mediaFields } from './courseFiles'
import { storeWords } from './storeWords'

/** The quizzes of sponsored challenges. Each is stored like a course whose language is the challenge. */
export const challengeQuiz = {
  /** The challenge's page preloads a quiz; opening it meanwhile waits for that download. */
  loadChallengeQuizData(this: ContentLoader, challengeId: string, postId: string): Promise<void> {
    return runExclusive(`challengeQuiz ${challengeId} ${postId}`, async () => {
      const { localDatabaseService: local } = this
      const [installed] = await local.checkForWordsVersion(challengeId, postId)
      if (installed?.Version === 1) return
      const words = await this._fetchCurrentWords(challengeId, postId)
      for (const word of words)
        for (const field of mediaFields) {
          const file = word[field]
          if (file) await this.firebaseStorageService.downloadAssetIfNotAvailable(file, `Challenges${file}`)
        }
      await storeWords(local, challengeId, postId, words)
      await local.updateWordsVersion(challengeId, postId, 1)
    })
  },
}

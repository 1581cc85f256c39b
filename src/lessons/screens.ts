import type { SubtopicArticle, SubtopicExercise } from '#/core/records/lessons'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { Screens } from '#/core/routes'

declare module '#/core/routes' {
  interface ScreenParameters {
    VideoView: {
      /** The lesson's name, for analytics. */
      title: string
      /** "audio", or the resolution to start with: a key of `URIs`. */
      resolution: string
      URIs: Readonly<Record<string, string>>
      /** Empty without a picture. */
      thumbnailURI: string
      subtitlesURI: Readonly<Record<string, string>>
      language: UserLanguageModel
      videoFullscreen?: boolean
      /** `performance.now()` when the lesson was opened. */
      timeSinceLastScreen: number
      videoId?: number
      onBack: (maxSecondsPlayed: number, videoId: number) => void
    }
    ArticleComponent: { article: SubtopicArticle; onBack: () => void }
    ExerciseComponent: {
      exercise: SubtopicExercise
      /** The subtopic's, under which the best score is kept. */
      id: string
      /** The course whose words are asked. */
      languageTitle: string
      /** Goes straight to the first item. */
      skipIntro?: boolean
      /** Leaves the learner's totals alone. */
      isQuiz?: boolean
      onCancel: () => void
      endOfRound: (previousResult: number, scoreImprovement: number, newResult: number, maxPoints: number) => void
    }
    ExerciseResult: {
      /** The best score before the round; 0 if there was none. */
      previousResult: number
      scoreImprovement: number
      newResult: number
      maxPoints: number
      redoExercise: () => void
      finishExercise: () => void
    }
  }
}

export const lessonScreens: Screens = {}

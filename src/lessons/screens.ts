import type { SubtopicArticle, SubtopicExercise } from '#/core/records/lessons'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { Screens } from '#/core/routes'
import type { ExerciseRound } from './ExerciseResult'

export interface VideoViewParams {
  /** For analytics. */
  title: string
  /** "audio", or a key of `URIs`. */
  resolution: string
  /** Storage paths by resolution. Each opening needs a new map: it tells one lesson from the next. */
  URIs: Readonly<Record<string, string>>
  thumbnailURI: string
  subtitlesURI: Readonly<Record<string, string>>
  /** There is something to see or to hear. */
  onLoaded?: () => void
  /** The learner has left the lesson. */
  onBack: (maxSecondsPlayed: number, videoId: number) => void
  language: UserLanguageModel
  videoFullscreen?: boolean
  timeSinceLastScreen: number
  videoId?: number
}

declare module '#/core/routes' {
  interface ScreenParameters {
    VideoView: VideoViewParams
    ArticleComponent: { course: UserLanguageModel; article: SubtopicArticle; onBack: () => void }
    ExerciseComponent: {
      course?: UserLanguageModel
      exercise: SubtopicExercise
      /** The subtopic's, under which the best score is kept. */
      id: string
      /** The course whose words are used. */
      languageTitle: string
      onCancel: () => void
      /** Nothing of the lesson can be played. */
      onEmpty?: () => void
      endOfRound: (round: ExerciseRound) => void
      skipIntro?: boolean
      /** Its score counts for nothing else. */
      isQuiz?: boolean
    }
    ExerciseResult: ExerciseRound & { redoExercise: () => void; finishExercise: () => void }
    NavigateableVideoPopup: {
      /** A storage path. */
      videoURI: string
      /** For analytics. */
      courseName?: string
      isOnboarding?: boolean
      cancelable?: boolean
    }
  }
}

export const lessonScreens = {
  VideoView: () => import('./film/VideoView').then((module) => module.VideoView),
  ArticleComponent: () => import('./ArticleComponent').then((module) => module.ArticleComponent),
  ExerciseComponent: () => import('./ExerciseComponent').then((module) => module.ExerciseComponent),
  ExerciseResult: () => import('./ExerciseResult').then((module) => module.ExerciseResult),
  NavigateableVideoPopup: () => import('./film/NavigateableVideoPopup').then((module) => module.NavigateableVideoPopup),
} satisfies Screens

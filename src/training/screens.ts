import type { MilestoneModel } from '#/core/records/MilestoneModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { WordModel } from '#/core/records/WordModel'
import type { Screens } from '#/core/routes'
import type { ActiveCourse } from '#/core/state/actions'
import type { Closable } from '#/core/waitingPopups'
import type { ExerciseType } from '#/exercises/exerciseTypes'
import type { RoundReport } from './RoundReport'
import type { OutroParameters } from './session/outroStages'
import type { TrainingSessionParams } from './TrainingSessionParams'
import type { CourseSubtopic } from './topics/subtopic'

declare module '#/core/routes' {
  interface ScreenParameters {
    TrainingSessionManager: TrainingSessionParams | undefined
    IntroTraining: {
      words: readonly WordModel[]
      stage: 'newWords' | 'firstRepetition' | 'repetition'
      /** Empty when the session has no subtopic. */
      subtopicName: string
      /** All of the course, in its order. */
      subtopics: readonly CourseSubtopic[]
      isFirstTraining: boolean
      startTraining: () => void
      dontStartTraining: () => void
    }
    Training: {
      /** Tells one round from the next: only a new number starts one. */
      opening: number
      course: ActiveCourse
      words: readonly WordModel[]
      /** The round is played twice. */
      isNewSet: boolean
      /** The words are repeated before their time: right answers move none of them. */
      noWordsDue: boolean
      hideMicro: boolean
      showTurnOffExercises: boolean
      increaseDueDate: boolean
      topicId?: string
      /** After all of the round is stored. */
      endOfTraining: (round: RoundReport) => Promise<void>
      /** The learner wants to leave. */
      cancelTraining: (round: RoundReport, exerciseType?: ExerciseType) => void
      /** After a failure, from which no card leads on. */
      endSession: () => void
    }
    OutroTraining: OutroParameters
    TrainingResult: {
      /** Cards shown; a new set counts each word twice. */
      wordsCount: number
      correctAnswers: number
      isRepetition: boolean
      /** The size of a selection whose progress the session measures; -1 without one. */
      numSelectedWords: number
      /** Of the whole session. */
      totalWordsCount: number
      /** The lesson that has just ended; null after words. */
      isVideo: true | null
      isAudio: true | null
      isArticle: true | null
      continueSession: () => void
      endSession: () => void
      /** Opens that lesson again. */
      returnToMultimediaSubtopic: (() => void) | null
    }
    MilestonePopup: Closable & { milestone: MilestoneModel }
    MilestoneScreen: { milestone: MilestoneModel; continueSession: () => void }
    TrainingSuccess: {
      course: UserLanguageModel
      /** Of the whole session. */
      correctAnswers: number
      /** Those of rounds that were played to their end: only they count for the learner's rank. */
      rankingPoints: number
      /** Whether reminders may be offered. */
      showTrainingReminder: boolean
      backToStartScreen: () => void
    }
  }
}

export const trainingScreens = {
  TrainingSessionManager: () => import('./TrainingSessionManager').then((module) => module.TrainingSessionManager),
  IntroTraining: () => import('./IntroTraining').then((module) => module.IntroTraining),
  Training: () => import('./Training').then((module) => module.Training),
  TrainingResult: () => import('./TrainingResult').then((module) => module.TrainingResult),
  MilestoneScreen: () => import('./MilestoneScreen').then((module) => module.MilestoneScreen),
  MilestonePopup: () => import('./MilestonePopup').then((module) => module.MilestonePopupScreen),
  OutroTraining: () => import('./OutroTraining').then((module) => module.OutroTraining),
  TrainingSuccess: () => import('./TrainingSuccess').then((module) => module.TrainingSuccess),
} satisfies Screens

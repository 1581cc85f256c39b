import type { MilestoneModel } from '#/core/records/MilestoneModel'
import type { Screens } from '#/core/routes'
import type { OutroParameters } from './outroStages'
import type { TrainingSessionParams } from './TrainingSessionParams'

declare module '#/core/routes' {
  interface ScreenParameters {
    TrainingSessionManager: TrainingSessionParams | undefined
    OutroTraining: OutroParameters
    MilestoneScreen: { milestone: MilestoneModel; continueSession: () => void }
    TrainingSuccess: {
      /** Of the whole session; as many points it has brought. */
      correctAnswers: number
      /** Whether reminders may be offered. */
      showTrainingReminder: boolean
      backToStartScreen: () => void
    }
  }
}

export const trainingScreens: Screens = {
  OutroTraining: () => import('./OutroTraining').then((module) => module.OutroTraining),
  TrainingSuccess: () => import('./TrainingSuccess').then((module) => module.TrainingSuccess),
}

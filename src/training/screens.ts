import type { Screens } from '#/core/routes'
import type { TrainingSessionParams } from './TrainingSessionParams'

declare module '#/core/routes' {
  interface ScreenParameters {
    TrainingSessionManager: TrainingSessionParams | undefined
  }
}

export const trainingScreens: Screens = {}

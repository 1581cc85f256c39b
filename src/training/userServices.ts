import type { ApplicationStore } from '#/core/ApplicationStore'
import { MilestonesService } from './MilestonesService'
import { TrainingService } from './TrainingService'

/** Loaded once somebody has signed in. */
export const createTrainingServices = (store: ApplicationStore) => ({
  trainingService: new TrainingService(store),
  milestonesService: new MilestonesService(store),
})

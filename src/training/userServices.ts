import type { ApplicationStore } from '#/core/ApplicationStore'
import { MilestonesService } from './MilestonesService'

/** Loaded once somebody has signed in. */
export const createTrainingServices = (store: ApplicationStore) => ({
  milestonesService: new MilestonesService(store),
})

import type { ApplicationStore } from '#/core/ApplicationStore'
import { MilestonesService } from './MilestonesService'

/** Loaded after the first sign-in. */
export const createTrainingServices = (store: ApplicationStore) => ({
  milestonesService: new MilestonesService(store),
})

import { ApplicationStore } from '#/core/ApplicationStore'
import { setTasks, stateContainer } from '#/core/state/stateContainer'
import { services } from './services'

setTasks(async () => (await import('./tasks')).startTasks)

/** The app's one store. Components read it by `useStore`. */
export const store = new ApplicationStore(stateContainer, services)

import { ApplicationStore } from '#/core/ApplicationStore'
import { setTasks, stateContainer } from '#/core/state/stateContainer'
import { services } from './services'

setTasks(async () => (await import('./tasks')).startTasks)

/** The app's one store, which every route receives as its parameter `store`. */
export const store = new ApplicationStore(stateContainer, services)

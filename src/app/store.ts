import { ApplicationStore } from '#/core/ApplicationStore'
import { handIn, services } from '#/core/services'
import { stateContainer } from '#/core/state/stateContainer'
import { ownServices } from './services'

handIn(ownServices)

/** The app's one store. Components read it by `useStore`. */
export const store = new ApplicationStore(stateContainer, services)

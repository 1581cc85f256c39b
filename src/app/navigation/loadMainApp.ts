import { later } from './later'

/** Tabs, drawers and what they need. */
export const MainAppLater = later(() => import('./MainApp').then((module) => module.MainApp))

/** Call it as soon as a user is about to sign in. */
export const loadMainApp = MainAppLater.preload

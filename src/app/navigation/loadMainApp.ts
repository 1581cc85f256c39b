import { later } from './later'

/** Tabs, drawers and what they need. */
export const MainAppLater = later(() => import('./MainApp').then((module) => module.MainApp))

/** To be called as soon as somebody is about to sign in. */
export const loadMainApp = MainAppLater.preload

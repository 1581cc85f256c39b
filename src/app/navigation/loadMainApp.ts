/** Tabs, drawers and what they need are loaded once somebody is signed in. */
export const loadMainApp = () => import('./MainApp')

import type { Screens } from '#/core/routes'

declare module '#/core/routes' {
  interface ScreenParameters {
    DuzuDuverOverview: undefined
  }
}

export const matchHubScreens: Screens = {
  DuzuDuverOverview: () => import('./DuzuDuverOverview').then((module) => module.DuzuDuverOverview),
}

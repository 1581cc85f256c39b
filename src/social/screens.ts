import type { Screens } from '#/core/routes'

declare module '#/core/routes' {
  interface ScreenParameters {
    Ticker: undefined
  }
}

export const socialScreens: Screens = {
  Ticker: () => import('./feed/Ticker').then((module) => module.Ticker),
}

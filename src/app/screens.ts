import { accountScreens } from '#/accounts/screens'
import type { Screens } from '#/core/routes'
import { AppStart } from './AppStart'

declare module '#/core/routes' {
  interface ScreenParameters {
    AppStart: undefined
    OnboardingBusiness: undefined
    Profile: undefined
  }
}

/** These come with the app itself, so that the first screen stands at once. */
export const firstScreens = { AppStart }

export const appScreens: Screens = {
  OnboardingBusiness: () => import('./PlainOnboarding').then((module) => module.PlainOnboarding),
  Profile: () => import('./PlainProfile').then((module) => module.PlainProfile),
  ...accountScreens,
}

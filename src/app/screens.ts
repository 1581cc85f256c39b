import { AppStart } from './AppStart'
import { accountScreens } from './accounts/screens'
import type { Screen, Screens } from './navigation/screens'

/** These come with the app itself, so that the first screen stands at once. */
export const firstScreens: Record<string, Screen> = { AppStart }

export const appScreens: Screens = {
  OnboardingBusiness: () => import('./PlainOnboarding').then((module) => module.PlainOnboarding),
  Profile: () => import('./PlainProfile').then((module) => module.PlainProfile),
  ...accountScreens,
}

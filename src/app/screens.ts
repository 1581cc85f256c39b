import { accountScreens } from '#/accounts/screens'
import type { RegistrationModel } from '#/core/records/RegistrationModel'
import type { Screens } from '#/core/routes'
import { AppStart } from './AppStart'

declare module '#/core/routes' {
  interface ScreenParameters {
    AppStart: undefined
    OnboardingBusiness: { registration?: RegistrationModel; createNewUser?: boolean } | undefined
  }
}

/** These come with the app itself, so that the first screen stands at once. */
export const firstScreens = { AppStart }

export const appScreens = {
  OnboardingBusiness: () =>
    import('#/onboarding/professions/OnboardingBusiness').then((module) => module.OnboardingBusiness),
  ...accountScreens,
} satisfies Screens

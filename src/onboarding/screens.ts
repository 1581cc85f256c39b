import type { Screens } from '#/core/routes'

declare module '#/core/routes' {
  interface ScreenParameters {
    /** With `lacksOnlyCourse`, the current user goes on where they left it after making their account. */
    Onboarding: { createNewUser?: boolean; registration?: unknown; lacksOnlyCourse?: boolean } | undefined
    TrainingDescription: undefined
    Demo: undefined
    LanguagePicker: undefined
    DemoTraining: { wordPackage: number; language: string; title: string; exerciseType: number }
  }
}

export const onboardingScreens = {
  Onboarding: () => import('./consumer/Onboarding').then((module) => module.Onboarding),
  TrainingDescription: () => import('./consumer/TrainingDescription').then((module) => module.TrainingDescription),
  Demo: () => import('./Demo').then((module) => module.Demo),
  LanguagePicker: () => import('./LanguagePicker').then((module) => module.LanguagePicker),
  DemoTraining: () => import('./DemoTraining').then((module) => module.DemoTraining),
} satisfies Screens

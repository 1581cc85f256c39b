import type { Screens } from '#/core/routes'

declare module '#/core/routes' {
  interface ScreenParameters {
    Onboarding: { createNewUser?: boolean; registration?: unknown } | undefined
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

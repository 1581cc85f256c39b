import type { Screens } from '#/core/routes'

declare module '#/core/routes' {
  interface ScreenParameters {
    Demo: undefined
    LanguagePicker: undefined
    DemoTraining: { wordPackage: number; language: string; title: string; exerciseType: number }
  }
}

export const onboardingScreens: Screens = {
  Demo: () => import('./Demo').then((module) => module.Demo),
  LanguagePicker: () => import('./LanguagePicker').then((module) => module.LanguagePicker),
  DemoTraining: () => import('./DemoTraining').then((module) => module.DemoTraining),
}

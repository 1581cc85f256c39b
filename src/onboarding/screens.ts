import type { Screens } from '#/core/routes'

declare module '#/core/routes' {
  interface ScreenParameters {
    Demo: undefined
    DemoTraining: { wordPackage: number; language: string; title: string; exerciseType: number }
  }
}

export const onboardingScreens: Screens = {
  Demo: () => import('./Demo').then((module) => module.Demo),
  DemoTraining: () => import('./DemoTraining').then((module) => module.DemoTraining),
}

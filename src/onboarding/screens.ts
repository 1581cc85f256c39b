import type { Screens } from '#/app/navigation/screens'

export const onboardingScreens: Screens = {
  Demo: () => import('./Demo').then((module) => module.Demo),
  DemoTraining: () => import('./DemoTraining').then((module) => module.DemoTraining),
}

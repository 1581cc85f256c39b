import { lazy } from 'react'
import { loadMainApp } from './loadMainApp'
import { stackOf } from './stackOf'

const MainApp = lazy(async () => ({ default: (await loadMainApp()).MainApp }))

export const RootNavigator = stackOf('RootNavigatorFunc', 'plain', {
  StartQV: stackOf('StartQV', 'card'),
  OnboardingFeldor: stackOf('OnboardingFeldor', 'card'),
  MainApp,
})

import { MainAppLater } from './loadMainApp'
import { stackOf } from './stackOf'

export const RootNavigator = stackOf('RootNavigatorFunc', 'plain', {
  StartQV: stackOf('StartQV', 'card'),
  OnboardingFeldor: stackOf('OnboardingFeldor', 'card'),
  MainApp: MainAppLater,
})

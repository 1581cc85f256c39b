import { AppStart } from './AppStart'
import { accountScreens } from './accounts/screens'
import type { Screens } from './navigation/screens'

export const appScreens: Screens = {
  // The first screen comes with the app itself.
  AppStart: async () => AppStart,
  Profile: () => import('./PlainProfile').then((module) => module.PlainProfile),
  ...accountScreens,
}

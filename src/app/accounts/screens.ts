import type { Screens } from '../navigation/screens'

export const accountScreens: Screens = {
  Login: () => import('./Login').then((module) => module.Login),
  PasswordReset: () => import('./PasswordReset').then((module) => module.PasswordReset),
  Registration: () => import('./Registration').then((module) => module.Registration),
}

import type { Screens } from '#/core/routes'

declare module '#/core/routes' {
  interface ScreenParameters {
    /** With both, it signs in by itself. */
    Login: { loginMail?: string; loginPassword?: string } | undefined
    PasswordReset: undefined
    Registration: undefined
  }
}

export const accountScreens = {
  Login: () => import('./Login').then((module) => module.Login),
  PasswordReset: () => import('./PasswordReset').then((module) => module.PasswordReset),
  Registration: () => import('./Registration').then((module) => module.Registration),
} satisfies Screens

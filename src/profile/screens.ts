import type { Screens } from '#/core/routes'

declare module '#/core/routes' {
  interface ScreenParameters {
    MeSettings: undefined
    MeImprint: undefined
    MeTerms: undefined
    MeSupport: undefined
    ReminderSettings: undefined
    SelectionList: {
      title: string
      options: readonly string[]
      getCurrent: () => Promise<string>
      setNew: (value: string) => Promise<unknown>
    }
    SettingsPopupBottom:
      | {
          /** In a live match. */
          isDuzuDuver?: boolean
          startTraining?: () => void
          /** The popup stays until the training covers it. */
          blockBackNavigationSecondary?: boolean
        }
      | undefined
  }
}

export const profileScreens: Screens = {
  MeSettings: () => import('./settings/MeSettings').then((module) => module.MeSettings),
  MeImprint: () => import('./settings/MeImprint').then((module) => module.MeImprint),
  MeTerms: () => import('./settings/MeTerms').then((module) => module.MeTerms),
  MeSupport: () => import('./settings/MeSupport').then((module) => module.MeSupport),
  ReminderSettings: () => import('./settings/ReminderSettings').then((module) => module.ReminderSettings),
  SelectionList: () => import('./settings/SelectionList').then((module) => module.SelectionList),
  SettingsPopupBottom: () => import('./settings/SettingsPopupBottom').then((module) => module.SettingsPopupBottom),
}

import type { Screens } from '#/core/routes'
import type { BadgeRankResult } from '#/training/badges/BadgesService'

declare module '#/core/routes' {
  interface ScreenParameters {
    Profile: undefined
    MePlayerProfile: undefined
    MeSettings: undefined
    MeImprint: undefined
    MeTerms: undefined
    MeSupport: undefined
    ReminderSettings: undefined
    PushInviteSettings: undefined
    ChangeAvatar: { setAvatarLoading?: () => void } | undefined
    BadgesInformation: Pick<BadgeRankResult, 'rankingValues' | 'currRank' | 'gainedPoints' | 'totalPoints'>
    ChooseSponsor: undefined
    ChooseCompany:
      | {
          /** Shows a way back. */
          back?: boolean
          /** Joins the open community without a question. */
          openCommunity?: boolean
        }
      | undefined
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

export const profileScreens = {
  Profile: () => import('./me/Profile').then((module) => module.Profile),
  MePlayerProfile: () => import('./me/MePlayerProfile').then((module) => module.MePlayerProfile),
  MeSettings: () => import('./settings/MeSettings').then((module) => module.MeSettings),
  MeImprint: () => import('./settings/MeImprint').then((module) => module.MeImprint),
  MeTerms: () => import('./settings/MeTerms').then((module) => module.MeTerms),
  MeSupport: () => import('./settings/MeSupport').then((module) => module.MeSupport),
  ReminderSettings: () => import('./settings/ReminderSettings').then((module) => module.ReminderSettings),
  PushInviteSettings: () => import('./settings/PushInviteSettings').then((module) => module.PushInviteSettings),
  ChangeAvatar: () => import('./avatar/ChangeAvatar').then((module) => module.ChangeAvatar),
  BadgesInformation: () => import('./me/BadgesInformation').then((module) => module.BadgesInformation),
  ChooseSponsor: () => import('./sponsor/ChooseSponsor').then((module) => module.ChooseSponsor),
  ChooseCompany: () => import('./sponsor/ChooseCompany').then((module) => module.ChooseCompany),
  SelectionList: () => import('./settings/SelectionList').then((module) => module.SelectionList),
  SettingsPopupBottom: () => import('./settings/SettingsPopupBottom').then((module) => module.SettingsPopupBottom),
} satisfies Screens

import type { RegistrationEntry } from '#/core/records/challenges'
import type { SubtopicExercise } from '#/core/records/lessons'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { Screens } from '#/core/routes'
import type { OnPostLinkPressed } from './ChallengePost'

declare module '#/core/routes' {
  interface ScreenParameters {
    ChallengesTab: undefined
    ChangeChallenge: undefined
    ChallengeSignUp: { challengeId: string }
    ChallengesFAQs: { registration?: RegistrationEntry[] }
    /** The buttons of the posts do what they do on the challenge's page. */
    ChallengeAllPosts: { onPostLinkPressed: OnPostLinkPressed }
    ChallengeMatches: { title: string }
    ChallengeQuiz: {
      course?: UserLanguageModel
      exercise: SubtopicExercise
      /** The post's, under which the best score is kept. */
      id: string
      languageTitle: string
      addScore: (points: number) => Promise<void>
    }
  }
}

export const challengeScreens = {
  ChallengesTab: () => import('./ChallengesTab').then((module) => module.ChallengesTab),
  ChangeChallenge: () => import('./ChangeChallenge').then((module) => module.ChangeChallenge),
  ChallengeSignUp: () => import('./ChallengeSignUp').then((module) => module.ChallengeSignUp),
  ChallengesFAQs: () => import('./ChallengesFAQs').then((module) => module.ChallengesFAQs),
  ChallengeAllPosts: () => import('./ChallengeAllPosts').then((module) => module.ChallengeAllPosts),
  ChallengeMatches: () => import('./ChallengeMatches').then((module) => module.ChallengeMatches),
  ChallengeQuiz: () => import('./ChallengeQuiz').then((module) => module.ChallengeQuiz),
} satisfies Screens

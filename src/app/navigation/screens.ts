import { challengeScreens } from '#/challenges/screens'
import type { ShownName } from '#/core/routes'
import { dictionaryScreens } from '#/dictionary/screens'
import { homeScreens } from '#/home/screens'
import { lessonScreens } from '#/lessons/screens'
import { matchScreens } from '#/match/screens'
import { matchHubScreens } from '#/matchhub/screens'
import { onboardingScreens } from '#/onboarding/screens'
import { profileScreens } from '#/profile/screens'
import { socialScreens } from '#/social/screens'
import { trainingScreens } from '#/training/screens'
import { uiScreens } from '#/ui/screens'
import { appScreens, firstScreens } from '../screens'

export { firstScreens }

/** Screens are loaded when they are first shown. Each folder lists its own, and every route has one here. */
export const screens = {
  ...appScreens,
  ...onboardingScreens,
  ...trainingScreens,
  ...lessonScreens,
  ...homeScreens,
  ...matchScreens,
  ...matchHubScreens,
  ...socialScreens,
  ...profileScreens,
  ...challengeScreens,
  ...dictionaryScreens,
  ...uiScreens,
} satisfies Record<Exclude<ShownName, keyof typeof firstScreens>, unknown>

import type { Screens } from '#/core/routes'
import { onboardingScreens } from '#/onboarding/screens'
import { uiScreens } from '#/ui/screens'
import { appScreens } from '../screens'

export { firstScreens } from '../screens'

/** Screens are loaded when they are first shown. Each folder lists its own. */
export const screens: Screens = { ...appScreens, ...onboardingScreens, ...uiScreens }

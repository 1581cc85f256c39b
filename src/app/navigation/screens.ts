import type { ComponentType } from 'react'
import { onboardingScreens } from '#/onboarding/screens'
import { uiScreens } from '#/ui/screens'
import { appScreens } from '../screens'

export { firstScreens } from '../screens'

// biome-ignore lint/suspicious/noExplicitAny: a navigator gives every screen the same props, whatever it declares
export type Screen = ComponentType<any>

/** Screens are loaded when they are first shown. Each folder lists its own. */
export type Screens = Record<string, () => Promise<Screen>>

export const screens: Screens = { ...appScreens, ...onboardingScreens, ...uiScreens }

import type { Screens } from '#/core/routes'

export const challengeScreens: Screens = {}

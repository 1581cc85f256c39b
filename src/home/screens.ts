import type { Screens } from '#/core/routes'

export const homeScreens: Screens = {}

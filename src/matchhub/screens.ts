import type { Screens } from '#/core/routes'

export const matchHubScreens: Screens = {}

import type { Screens } from '#/core/routes'

export const profileScreens: Screens = {}

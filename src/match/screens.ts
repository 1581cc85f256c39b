import type { Screens } from '#/core/routes'

export const matchScreens: Screens = {}

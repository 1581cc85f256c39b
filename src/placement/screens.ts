import type { Screens } from '#/core/routes'

export const placementScreens: Screens = {}

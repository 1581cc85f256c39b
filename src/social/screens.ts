import type { Screens } from '#/core/routes'

export const socialScreens: Screens = {}

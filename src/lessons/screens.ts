import type { Screens } from '#/core/routes'

export const lessonScreens: Screens = {}

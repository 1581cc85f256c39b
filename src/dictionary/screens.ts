import type { Screens } from '#/core/routes'

export const dictionaryScreens: Screens = {}

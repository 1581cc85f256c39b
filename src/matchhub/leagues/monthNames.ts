import { AppConfig } from '#/core/AppConfig'
import { type TextKey, t } from '#/texts/texts'

/** From 0. */
export const nameOfMonth = (month: number): string => t(AppConfig.MONTH_NAMES[month] as TextKey)

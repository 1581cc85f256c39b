import { type TextKey, t } from '#/texts/texts'

export const DateHelper = {
  isInCurrentMonth(time: number) {
    const date = new Date(time)
    const now = new Date()
    return date.getFullYear() === now.getFullYear() && date.getMonth() === now.getMonth()
  },

  /** 0 is Sunday. */
  getDayOfWeekName(day: number) {
    return t(`DATEHELPER_DAYNAMES__DAY_${day}` as TextKey)
  },
}

import { monthKey, twoDigits } from '#/basics/monthKey'
import { type TextKey, t } from '#/texts/texts'

const HOUR = 60
const DAY = 24 * HOUR

/** Counts begun units: 61 minutes are two hours. A moment still to come, by a clock that is wrong, is now. */
function elapsed(time: number, minuteKey: TextKey, hourKey: TextKey, dayKey: TextKey) {
  const minutes = Math.max(0, Math.ceil((Date.now() - time) / 60_000))
  if (minutes < HOUR) return t(minuteKey, { time: minutes })
  if (minutes < DAY) return t(hourKey, { time: Math.ceil(minutes / HOUR) })
  return t(dayKey, { time: Math.ceil(minutes / DAY) })
}

/** Calendar fields are those of the device's time zone. */
export const DateFormat = {
  formatTime(time: number | Date, format?: string): string {
    const date = new Date(time)
    const day = twoDigits(date.getDate())
    const month = twoDigits(date.getMonth() + 1)
    const year = date.getFullYear()
    const clock = `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`
    return format === 'us' ? `${month}/${day}/${year} ${clock}` : `${day}.${month}.${year} ${clock}`
  },

  howLongAgo: (time: number) => elapsed(time, 'GLOBAL__X_MINUTES_AGO', 'GLOBAL__X_HOURS_AGO', 'GLOBAL__X_DAYS_AGO'),

  howLong: (time: number) => elapsed(time, 'GLOBAL__X_MINUTES', 'GLOBAL__X_HOURS', 'GLOBAL__X_DAYS'),

  getChallengeLeagueMonthIdentifier: monthKey,

  formatSecondsToMinutes: (seconds: number) => `${Math.floor(seconds / 60)}:${twoDigits(Math.floor(seconds % 60))}`,
}

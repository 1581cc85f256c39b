import type { AsyncStorageService } from '#/storage/AsyncStorageService'

type Clock = [hours: number, minutes: number]

/** An instant at which the clock shows this. Ask for it when it is needed: learners travel while the app is open. */
export const timeAt = (hours: number, minutes = 0, seconds = 0): Date =>
  new Date(new Date().setHours(hours, minutes, seconds, 0))

const clockKey = (key: string) => `${key}.clock`
const clockOf = (time: Date): Clock => [time.getHours(), time.getMinutes()]

/** Stores a time of day as an instant, and what the clock shows then: in another time zone, that is another instant. */
export async function storeTimeOfDay(entries: AsyncStorageService, key: string, time: Date): Promise<void> {
  await entries.setItem(clockKey(key), clockOf(time))
  await entries.setItem(key, time.toISOString())
}

/** An instant at which the clock of this time zone shows what was stored. */
export async function readTimeOfDay(entries: AsyncStorageService, key: string): Promise<Date | undefined> {
  const instant = await entries.getItem<string>(key)
  if (!instant) return undefined
  const time = new Date(instant)
  const clock = await entries.getItem<Clock>(clockKey(key))
  if (clock) time.setHours(...clock)
  // Older versions have stored the instant alone.
  else await entries.setItem(clockKey(key), clockOf(time))
  return time
}

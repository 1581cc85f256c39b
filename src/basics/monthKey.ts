export const twoDigits = (number: number): string => String(number).padStart(2, '0')

/** Keys a month's challenge league in the cloud, by the device's time zone: its form must not change. */
export function monthKey(time: number): string {
  const date = new Date(time)
  return `${date.getFullYear()}_${twoDigits(date.getMonth() + 1)}`
}

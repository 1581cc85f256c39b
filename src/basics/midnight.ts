/** When the day began, by the device's time zone: today, or that of another moment. */
export const midnight = (time = Date.now()): number => new Date(time).setHours(0, 0, 0, 0)

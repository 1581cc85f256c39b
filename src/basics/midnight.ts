/** When today began, by the device's time zone. */
export const midnight = (): number => new Date().setHours(0, 0, 0, 0)

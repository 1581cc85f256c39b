function readClock() {
  const now = new Date()
  return [now.getHours(), now.getMinutes()] as const
}

/** The time of day when the app was last opened, in hours and minutes. */
export const lastOpened = { clock: readClock() }

export function noteOpened(): void {
  lastOpened.clock = readClock()
}

function readClock() {
  const now = new Date()
  return [now.getHours(), now.getMinutes()] as const
}

/** What the clock showed when the learner last came to the app, in hours and minutes. */
export const lastOpened = { clock: readClock() }

export function noteOpened(): void {
  lastOpened.clock = readClock()
}

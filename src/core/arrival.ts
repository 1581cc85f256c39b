function readClock() {
  const now = new Date()
  return [now.getHours(), now.getMinutes()] as const
}

/** What the clock showed when the learner last came to the app, in hours and minutes. */
export const arrival = { clock: readClock() }

export function noteArrival(): void {
  arrival.clock = readClock()
}

const listeners = new Set<() => void>()

/** Calls when the learner is about to enter a match, in whichever way. Gives the way to end that. */
export function onNewMatch(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

export function tellOfNewMatch(): void {
  for (const tell of [...listeners]) tell()
}

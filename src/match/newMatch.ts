const listeners = new Set<() => void>()

/** Calls `listener` whenever the user is about to enter a match. Returns the unsubscribe function. */
export function onNewMatch(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

export function tellOfNewMatch(): void {
  for (const tell of [...listeners]) tell()
}

/** Tells pictures that were asked for too early when files have arrived. */
const listeners = new Set<() => void>()

export function onFilesStored(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

export function notifyFilesStored(): void {
  for (const tell of [...listeners]) tell()
}

let isDead = false
const listeners = new Set<() => void>()

/** Whether the connection is open but dead. Only a request to the cloud can tell. */
export const isLineDead = () => isDead

export function setLineDead(dead: boolean): void {
  if (dead === isDead) return
  isDead = dead
  for (const tell of [...listeners]) tell()
}

export function onLineStateChange(tell: () => void): () => void {
  listeners.add(tell)
  return () => void listeners.delete(tell)
}

/** Calls `tell` at once if it is dead already. */
export function whenLineDies(tell: () => void): () => void {
  if (isDead) tell()
  return onLineStateChange(() => isDead && tell())
}

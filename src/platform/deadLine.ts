let isDead = false
const listeners = new Set<() => void>()

/** Whether the device has a connection over which nothing comes. Only who asks the cloud finds that out. */
export const isLineDead = () => isDead

export function noteLine(dead: boolean): void {
  if (dead === isDead) return
  isDead = dead
  for (const tell of [...listeners]) tell()
}

export function onLineChange(tell: () => void): () => void {
  listeners.add(tell)
  return () => void listeners.delete(tell)
}

/** At once when it is dead already. */
export function whenLineDies(tell: () => void): () => void {
  if (isDead) tell()
  return onLineChange(() => isDead && tell())
}

let last = 0

/** The present in milliseconds, but never the same twice: for names and keys that must differ. */
export function risingTime(): number {
  last = Math.max(Date.now(), last + 1)
  return last
}

import { useRef } from 'react'

const LOCK_MS = 600

/** Lets a tap through only when none was let through a moment ago: a double tap does one thing once. */
export function useTapLock() {
  const last = useRef(0)
  return (action: () => unknown) => {
    const now = Date.now()
    // The clock may have been set back since.
    if (now - last.current < LOCK_MS && now >= last.current) return
    last.current = now
    return action()
  }
}

import { awaitAnswer } from './connectionCheck'
import { type Selection, type Snapshot, target } from './database'
import type { Path } from './path'

export interface ListenOptions {
  /** "child" calls with each entry, at first and when one is added; "value" with the whole, now and when it changes. */
  kind?: 'value' | 'child'
  selection?: Selection | (() => Promise<Selection>)
}

const listeners = new Map<string, Set<() => void>>()

/**
 * Starts a listener and returns the function that ends it. When the cloud cancels it, `renew` decides: the listener
 * starts anew if that resolves, unless it was ended meanwhile.
 */
export function listen(
  path: Path,
  onSnapshot: (snapshot: Snapshot) => void,
  renew: (error: unknown) => Promise<void>,
  { kind = 'value', selection }: ListenOptions = {},
): () => void {
  const key = `${kind} ${path}`
  let active = true
  let off = () => {}
  // Don't wait for a list's first entry: it may stay empty.
  const answered = kind === 'child' ? () => {} : awaitAnswer()
  const end = () => {
    active = false
    answered()
    off()
    listeners.get(key)?.delete(end)
  }
  const start = async () => {
    const { onChildAdded, onValue } = await import('./sdk')
    const query = await target(path, typeof selection === 'function' ? await selection() : selection)
    if (!active) return
    off = (kind === 'child' ? onChildAdded : onValue)(
      query,
      (snapshot) => {
        answered()
        onSnapshot(snapshot)
      },
      cancelled,
    )
    // A value that is known already comes during the call above, and may have ended the listener.
    if (!active) off()
  }
  const cancelled = (error: unknown) => {
    if (active) renew(error).then(start).catch(end)
  }

  listeners.set(key, (listeners.get(key) ?? new Set()).add(end))
  start().catch(cancelled)
  return end
}

/** Ends every listener of that kind at the path, also those of other callers. */
export function stopListening(path: Path, kind: ListenOptions['kind'] = 'value') {
  for (const end of [...(listeners.get(`${kind} ${path}`) ?? [])]) end()
}

/** The key-value adapter in memory, for tests and measurements, with the faults of a real device on demand. */
export let entries = new Map<string, string>()

const listeners = new Set<(key: string) => void>()
export const hear = (key: string) => {
  for (const listener of listeners) listener(key)
}
/** How the other windows of the same browser hear of what this one writes. */
export const windows = new Set<typeof hear>()

/** Makes this app another window of a browser: they share the entries, and hear of each other's writes a moment later. */
export const openBeside = (window: typeof import('./deviceDouble')) => {
  entries = window.entries
  windows.add(window.hear)
  window.windows.add(hear)
}
const tellOthers = (key: string) => {
  for (const tell of windows) setTimeout(() => tell(key))
}

let callsLeft = Number.POSITIVE_INFINITY
let isFull = false

let die = () => {}

/**
 * The app dies after so many more calls: all later ones stay without an answer and without an effect. Tells when the
 * first of them has come.
 */
export const dieAfter = (calls: number): Promise<void> => {
  callsLeft = calls
  return new Promise((resolve) => {
    die = resolve
  })
}

/** While the disk is full, writes reject. */
export const setFull = (full: boolean) => {
  isFull = full
}

/** Another window of the app writes an entry. This one hears of it, or is about to. */
export const writeElsewhere = (key: string, value: string, isTold = true) => {
  entries.set(key, value)
  if (isTold) hear(key)
}

const lossListeners = new Set<() => void>()

/** A browser throws everything away, and tells the app then, or a moment later. */
export const loseAll = (isTold = true) => {
  entries.clear()
  if (isTold) for (const tell of lossListeners) tell()
}

export const onLoss = (listener: () => void) => {
  lossListeners.add(listener)
  return () => void lossListeners.delete(listener)
}

/** An empty device without faults. */
export const reset = () => {
  for (const key of [...entries.keys()]) {
    entries.delete(key)
    hear(key)
  }
  callsLeft = Number.POSITIVE_INFINITY
  isFull = false
}

async function call<T>(work: () => T): Promise<T> {
  if (callsLeft <= 0) {
    die()
    return new Promise(() => {})
  }
  callsLeft -= 1
  await null
  return work()
}

/** The stored text is its own stamp. */
export const getEntry = (key: string) => call(() => ({ value: entries.get(key) ?? null, stamp: entries.get(key) }))
export const getItem = async (key: string) => (await getEntry(key)).value

function write(key: string, value: string) {
  if (isFull) throw new Error('disk full')
  entries.set(key, value)
  tellOthers(key)
}

function remove(key: string) {
  entries.delete(key)
  tellOthers(key)
}

export const setItem = (key: string, value: string) => call(() => write(key, value))

export const replaceItem = (key: string, value: string, since: unknown) =>
  call(() => {
    if (entries.get(key) !== since) return undefined
    write(key, value)
    return value
  })

export const removeItem = (key: string) => call(() => remove(key))

export const getAllKeys = () => call(() => [...entries.keys()])

export const onForeignChange = (listener: (key: string) => void) => {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

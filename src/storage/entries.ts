import { runExclusive } from '#/basics/runExclusive'
import * as device from '#/platform/keyValueStore'

/**
 * The device's key-value entries, as this folder reads and writes them. Changes of one entry take turns. A cache keeps
 * large entries parsed, one copy for all readers. Never change it: a writer puts a new one in its place.
 */

/** The cache's limit, in characters of stored text. Beyond it, the least recently used copies are dropped. */
const MEMORY_LIMIT = 20_000_000

/** No work here takes as long. */
const LONG_WAIT_MS = 10_000

/**
 * Runs work when all earlier work on the entry has ended. Work that waits for other work on its own entry is a deadlock: a
 * development build names the entry.
 */
export function withEntryLock<T>(key: string, work: () => T | Promise<T>): Promise<T> {
  const tell = () => console.warn(`Work on ${key} waits for other work on it. Does one contain the other?`)
  const alarm = process.env.NODE_ENV === 'development' ? setTimeout(tell, LONG_WAIT_MS) : undefined
  return runExclusive(key, () => {
    clearTimeout(alarm)
    return work()
  })
}

interface Copy<T = unknown> {
  value: Promise<T>
  size: number
}

const copies = new Map<string, Copy>()
/** The stamp of each parsed value's write. A writer needs that of the value that it replaces. */
const stamps = new WeakMap<object, unknown>()
let isListening = false
let foreignChanges = 0

function makeRoom() {
  let total = 0
  for (const { size } of copies.values()) total += size
  for (const [key, { size }] of copies) {
    if (total <= MEMORY_LIMIT || copies.size === 1) return
    copies.delete(key)
    total -= size
  }
}

async function load<T extends object>(key: string, copy: Copy<T>, parse: (text: string | null) => T): Promise<T> {
  try {
    const { value: text, stamp } = await device.getEntry(key)
    copy.size = text?.length ?? 0
    const value = parse(text)
    stamps.set(value, stamp)
    return value
  } catch (error) {
    if (copies.get(key) === copy) copies.delete(key)
    throw error
  }
}

function listenOnce() {
  if (isListening) return
  isListening = true
  device.onForeignChange((changed) => {
    foreignChanges += 1
    copies.delete(changed)
  })
  device.onLoss(() => {
    foreignChanges += 1
    copies.clear()
  })
}

/** Calls when the browser has thrown all entries away, once no copy of them is left here. */
export function onLoss(listener: () => void): () => void {
  listenOnce()
  return device.onLoss(listener)
}

/**
 * The parsed entry, one value for all readers: never change it. `parse` gets null for a missing entry, and has to make a new
 * object each time, as `stamps` goes by it.
 */
export function readShared<T extends object>(key: string, parse: (text: string | null) => T): Promise<T> {
  listenOnce()
  let copy = copies.get(key) as Copy<T> | undefined
  if (copy) {
    copies.delete(key) // to stand last, as the newest
  } else {
    copy = { size: 0 } as Copy<T>
    copy.value = load(key, copy, parse)
  }
  copies.set(key, copy)
  makeRoom()
  return copy.value
}

/**
 * Stores what was made of the value `former`, and makes it the copy in memory; a write that fails changes neither. On a
 * conflict, when another window has changed the entry since, it stores nothing and returns false: read the entry again.
 * Call it in `withEntryLock`.
 */
export async function writeShared<T extends object>(key: string, former: T, value: T, text: string): Promise<boolean> {
  const copyBefore = copies.get(key)
  const changesBefore = foreignChanges
  const stamp = await device.replaceItem(key, text, stamps.get(former))
  const isStored = stamp !== undefined
  if (isStored) stamps.set(value, stamp)
  // Another window may have written right after: then it isn't known here what the entry holds now.
  const isSure = isStored && copies.get(key) === copyBefore && foreignChanges === changesBefore
  if (isSure) copies.set(key, { value: Promise.resolve(value), size: text.length })
  else copies.delete(key)
  return isStored
}

/** The stored text, once earlier work on it has ended. */
export const readText = (key: string): Promise<string | null> => withEntryLock(key, () => device.getItem(key))

export function writeText(key: string, text: string): Promise<void> {
  return withEntryLock(key, async () => {
    await device.setItem(key, text)
    copies.delete(key)
  })
}

/** Stores what `change` makes of the stored text, unless that is null. On a conflict with another window, it runs again. */
export function changeText(key: string, change: (text: string | null) => string | null): Promise<void> {
  return withEntryLock(key, async () => {
    let isDone = false
    while (!isDone) {
      const { value, stamp } = await device.getEntry(key)
      const text = change(value)
      isDone = text === null || (await device.replaceItem(key, text, stamp)) !== undefined
    }
    copies.delete(key)
  })
}

/** The stored text, which is gone afterwards. */
export function readAndRemoveText(key: string): Promise<string | null> {
  return withEntryLock(key, async () => {
    const text = await device.getItem(key)
    if (text !== null) await device.removeItem(key)
    copies.delete(key)
    return text
  })
}

/** Removes entries, each once earlier work on it has ended. */
export async function removeEntries(keys: readonly string[]): Promise<void> {
  const remove = (key: string) =>
    withEntryLock(key, async () => {
      await device.removeItem(key)
      copies.delete(key)
    })
  await Promise.all(keys.map(remove))
}

export const listKeys = (): Promise<string[]> => device.getAllKeys()

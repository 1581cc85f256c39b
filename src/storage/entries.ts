import { inTurn } from '#/basics/inTurn'
import * as device from '#/platform/keyValueStore'

/**
 * The device's key-value entries, as this folder reads and writes them. Changes of one entry take turns. Large
 * entries stay parsed in memory, one copy for everybody, which nobody changes: a writer puts a new one in its place.
 */

/** Beyond so many characters of stored text, the copies that were not used for longest are dropped. */
const MEMORY_LIMIT = 20_000_000

interface Copy<T = unknown> {
  value: Promise<T>
  size: number
}

const copies = new Map<string, Copy>()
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

async function load<T>(key: string, copy: Copy<T>, parse: (text: string | null) => T): Promise<T> {
  try {
    const text = await device.getItem(key)
    copy.size = text?.length ?? 0
    return parse(text)
  } catch (error) {
    if (copies.get(key) === copy) copies.delete(key)
    throw error
  }
}

/** The parsed entry; null stands for a missing one. The value is everybody's: look at it, never change it. */
export function readShared<T>(key: string, parse: (text: string | null) => T): Promise<T> {
  if (!isListening) {
    isListening = true
    device.onForeignChange((changed) => {
      foreignChanges += 1
      copies.delete(changed)
    })
  }
  let copy = copies.get(key) as Copy<T> | undefined
  if (copy) {
    copies.delete(key) // to stand last, as the newest
  } else {
    copy = { value: Promise.resolve() as Promise<T>, size: 0 }
    copy.value = load(key, copy, parse)
  }
  copies.set(key, copy)
  makeRoom()
  return copy.value
}

/**
 * Stores an entry and makes it the copy in memory; a write that fails changes neither. Gives false, and stores nothing,
 * when another window has changed the entry: then it has to be read again. Call it in the entry's turn.
 */
export async function writeShared<T>(key: string, value: T, text: string): Promise<boolean> {
  const known = copies.get(key)
  const changesBefore = foreignChanges
  const isStored = await device.replaceItem(key, text)
  // Another window may have written right after; then nobody here knows what the entry holds now.
  const isSure = isStored && copies.get(key) === known && foreignChanges === changesBefore
  if (isSure) copies.set(key, { value: Promise.resolve(value), size: text.length })
  else copies.delete(key)
  return isStored
}

/** The stored text, after the work on it that has begun. */
export const readText = (key: string): Promise<string | null> => inTurn(key, () => device.getItem(key))

export function writeText(key: string, text: string): Promise<void> {
  return inTurn(key, async () => {
    await device.setItem(key, text)
    copies.delete(key)
  })
}

/** Stores what `change` makes of the stored text, unless that is null. Nobody writes in between. */
export function changeText(key: string, change: (text: string | null) => string | null): Promise<void> {
  return inTurn(key, async () => {
    let isDone = false
    while (!isDone) {
      const text = change(await device.getItem(key))
      isDone = text === null || (await device.replaceItem(key, text))
    }
    copies.delete(key)
  })
}

/** The stored text, which is gone afterwards. */
export function takeText(key: string): Promise<string | null> {
  return inTurn(key, async () => {
    const text = await device.getItem(key)
    if (text !== null) await device.removeItem(key)
    copies.delete(key)
    return text
  })
}

/** Removes entries, each once the work on it that has begun is done. */
export async function removeEntries(keys: readonly string[]): Promise<void> {
  const remove = (key: string) =>
    inTurn(key, async () => {
      await device.removeItem(key)
      copies.delete(key)
    })
  await Promise.all(keys.map(remove))
}

export const listKeys = (): Promise<string[]> => device.getAllKeys()

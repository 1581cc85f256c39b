import Storage from 'expo-sqlite/kv-store'
import { retryReleasedCall } from './retryReleasedCall'

/** An entry as it was read. Each write leaves a stamp, which tells later whether the entry is still the same. */
export interface StoredEntry {
  value: string | null
  stamp: unknown
}

/** Phones have only one window. */
const stamp = 0

/** The value of `key`, or null. */
export const getItem = (key: string): Promise<string | null> => retryReleasedCall(() => Storage.getItem(key))

export const getEntry = async (key: string): Promise<StoredEntry> => ({ value: await getItem(key), stamp })

/** Rejects when the value could not be written. Entries of many MB are fine. */
export const setItem = (key: string, value: string): Promise<void> =>
  retryReleasedCall(() => Storage.setItem(key, value))

/**
 * Like `setItem`, and returns the new stamp. On a conflict (another window has changed the entry since the stamp
 * `since`), writes nothing and returns undefined.
 */
export async function replaceItem(key: string, value: string, _since: unknown): Promise<unknown> {
  await setItem(key, value)
  return stamp
}

export const removeItem = (key: string): Promise<void> => retryReleasedCall(() => Storage.removeItem(key))

export const getAllKeys = (): Promise<string[]> => retryReleasedCall(() => Storage.getAllKeys())

/** Tells when another window of the app wrote or removed an entry. */
export const onForeignChange = (_listener: (key: string) => void): (() => void) => {
  return () => {}
}

/** Tells when all entries are gone while the app is open: browsers throw data away, by themselves or when told to. */
export const onLoss = (_listener: () => void): (() => void) => {
  return () => {}
}

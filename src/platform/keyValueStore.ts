import Storage from 'expo-sqlite/kv-store'

/** The value of `key`, or null. */
export const getItem = (key: string): Promise<string | null> => Storage.getItem(key)

/** Rejects when the value could not be written. Entries of many MB are fine. */
export const setItem = (key: string, value: string): Promise<void> => Storage.setItem(key, value)

/**
 * Like `setItem`, but leaves the entry alone and gives false when another window of the app has changed it since this
 * one read or wrote it. Phones have only one window.
 */
export async function replaceItem(key: string, value: string): Promise<boolean> {
  await Storage.setItem(key, value)
  return true
}

export const removeItem = (key: string): Promise<void> => Storage.removeItem(key)

/** Removes many entries, one after another: the library's own way locks out every other write meanwhile. */
export async function multiRemove(keys: string[]): Promise<void> {
  for (const key of keys) await Storage.removeItem(key)
}

export const getAllKeys = (): Promise<string[]> => Storage.getAllKeys()

/** Tells when another window of the app wrote or removed an entry. */
export const onForeignChange = (_listener: (key: string) => void): (() => void) => {
  return () => {}
}

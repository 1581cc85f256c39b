import { createStore, del, get, keys, set, update } from 'idb-keyval'

const entries = createStore('app-groups', 'entries')

export const getItem = async (group: string, key: string): Promise<string | null> =>
  (await get<string>([group, key], entries)) ?? null

export const setItem = (group: string, key: string, value: string): Promise<void> => set([group, key], value, entries)

/** Another window may be changing the entry, too: neither change is lost. */
export const changeItem = (group: string, key: string, change: (value: string | null) => string): Promise<void> =>
  update<string>([group, key], (value) => change(value ?? null), entries)

export const listKeys = async (group: string): Promise<string[]> =>
  (await keys<[group: string, key: string]>(entries)).flatMap(([own, key]) => (own === group ? key : []))

export const removeItem = (group: string, key: string): Promise<void> => del([group, key], entries)

import { createStore, del, get, set } from 'idb-keyval'

const entries = createStore('app-groups', 'entries')

export const getItem = async (group: string, key: string): Promise<string | null> =>
  (await get<string>([group, key], entries)) ?? null

export const setItem = (group: string, key: string, value: string): Promise<void> => set([group, key], value, entries)

export const removeItem = (group: string, key: string): Promise<void> => del([group, key], entries)

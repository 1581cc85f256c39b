import { createStore, del, delMany, get, keys, set } from 'idb-keyval'

const entries = createStore('app-storage', 'entries')

let channel: BroadcastChannel | undefined
const getChannel = () => {
  channel ??= new BroadcastChannel('app-storage')
  return channel
}

export const getItem = async (key: string): Promise<string | null> => (await get<string>(key, entries)) ?? null

export async function setItem(key: string, value: string): Promise<void> {
  await set(key, value, entries)
  getChannel().postMessage([key])
}

export async function removeItem(key: string): Promise<void> {
  await del(key, entries)
  getChannel().postMessage([key])
}

export async function multiRemove(removed: string[]): Promise<void> {
  await delMany(removed, entries)
  getChannel().postMessage(removed)
}

export const getAllKeys = (): Promise<string[]> => keys<string>(entries)

export function onForeignChange(listener: (key: string) => void): () => void {
  const receive = (message: MessageEvent<string[]>) => message.data.forEach(listener)
  getChannel().addEventListener('message', receive)
  return () => getChannel().removeEventListener('message', receive)
}

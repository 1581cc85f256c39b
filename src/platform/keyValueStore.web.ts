import { createStore, delMany, getMany, keys, promisifyRequest, setMany } from 'idb-keyval'

const entries = createStore('app-storage', 'entries')

/** Each write leaves a stamp beside its entry. Those that this window has read or left tell it what it knows. */
const stampOf = (key: string) => ['stamp', key]
const knownStamps = new Map<string, unknown>()

let channel: BroadcastChannel | undefined
const getChannel = () => {
  channel ??= new BroadcastChannel('app-storage')
  return channel
}

export async function getItem(key: string): Promise<string | null> {
  const [value, stamp] = await getMany([key, stampOf(key)], entries)
  knownStamps.set(key, stamp)
  return value ?? null
}

function noteWrite(key: string, stamp: number) {
  knownStamps.set(key, stamp)
  getChannel().postMessage([key])
}

export async function setItem(key: string, value: string): Promise<void> {
  const stamp = Math.random()
  await setMany(
    [
      [key, value],
      [stampOf(key), stamp],
    ],
    entries,
  )
  noteWrite(key, stamp)
}

export async function replaceItem(key: string, value: string): Promise<boolean> {
  const stamp = Math.random()
  const isReplaced = await entries('readwrite', async (store) => {
    if ((await promisifyRequest(store.get(stampOf(key)))) !== knownStamps.get(key)) return false
    store.put(value, key)
    store.put(stamp, stampOf(key))
    await promisifyRequest(store.transaction)
    return true
  })
  if (isReplaced) noteWrite(key, stamp)
  return isReplaced
}

export const removeItem = (key: string): Promise<void> => multiRemove([key])

export async function multiRemove(removed: string[]): Promise<void> {
  await delMany([...removed, ...removed.map(stampOf)], entries)
  for (const key of removed) knownStamps.delete(key)
  getChannel().postMessage(removed)
}

export const getAllKeys = async (): Promise<string[]> => (await keys(entries)).filter((key) => typeof key === 'string')

export function onForeignChange(listener: (key: string) => void): () => void {
  const receive = (message: MessageEvent<string[]>) => message.data.forEach(listener)
  getChannel().addEventListener('message', receive)
  return () => getChannel().removeEventListener('message', receive)
}

import { delMany, getMany, keys, promisifyRequest, setMany, type UseStore } from 'idb-keyval'
import { TimeoutHelper } from '#/basics/TimeoutHelper'
import type { StoredEntry } from './keyValueStore'
import { callServiceWorker } from './serviceWorker'

let database: Promise<IDBDatabase> | undefined
/** Stands in the database, and tells it from one that comes in its place. */
const BIRTH = ['birth']
let known: { birth: unknown } | undefined
/** A database that is being deleted can't be opened yet. */
const REOPEN_AFTER_MS = 500
const lossListeners = new Set<() => void>()

/**
 * Safari ends the process behind all databases and the service worker when the phone needs its memory. The page can't open
 * any database after that, but a new frame can.
 */
function renewDatabases() {
  const frame = document.createElement('iframe')
  frame.hidden = true
  document.body.append(frame)
  Object.defineProperty(window, 'indexedDB', { value: frame.contentWindow?.indexedDB, configurable: true })
  // Messages within the page also go through that process. React waits for ever for the one that was on its way, unless
  // another one follows.
  new MessageChannel().port2.postMessage(null)
}

/**
 * A browser that throws the data of the page away closes the database, which is another one when it opens again. The
 * window that opens it first makes it, and all have lost their entries.
 */
async function openDatabase(): Promise<IDBDatabase> {
  const request = indexedDB.open('app-storage')
  request.onupgradeneeded = () => request.result.createObjectStore('entries').put(Math.random(), BIRTH)
  const opened = await promisifyRequest(request)
  opened.onclose = () => {
    renewDatabases()
    database = undefined
    // Ignore errors: the next access opens it again.
    setTimeout(() => Promise.allSettled([getDatabase(), callServiceWorker()]), REOPEN_AFTER_MS)
  }
  const birth = await promisifyRequest(opened.transaction('entries').objectStore('entries').get(BIRTH))
  const isLoss = known && known.birth !== birth
  known = { birth }
  if (isLoss) for (const tell of lossListeners) tell()
  return opened
}

function getDatabase(): Promise<IDBDatabase> {
  database ??= openDatabase().catch((error) => {
    database = undefined
    throw error
  })
  return database
}

const entries: UseStore = async (mode, work) => {
  const begin = async () => (await getDatabase()).transaction('entries', mode).objectStore('entries')
  // A closed database refuses work before it tells of that, and the next one may need a moment.
  return work(await begin().catch(() => TimeoutHelper.timeout(REOPEN_AFTER_MS).then(begin)))
}

/** The stamps stand beside their entries. */
const stampOf = (key: string) => ['stamp', key]

let channel: BroadcastChannel | undefined
const getChannel = () => {
  channel ??= new BroadcastChannel('app-storage')
  return channel
}

export async function getEntry(key: string): Promise<StoredEntry> {
  const [value, stamp] = await getMany([key, stampOf(key)], entries)
  return { value: value ?? null, stamp }
}

export const getItem = async (key: string): Promise<string | null> => (await getEntry(key)).value

export async function setItem(key: string, value: string): Promise<void> {
  await setMany(
    [
      [key, value],
      [stampOf(key), Math.random()],
    ],
    entries,
  )
  getChannel().postMessage([key])
}

export async function replaceItem(key: string, value: string, since: unknown): Promise<unknown> {
  const stamp = Math.random()
  const isReplaced = await entries('readwrite', async (store) => {
    if ((await promisifyRequest(store.get(stampOf(key)))) !== since) return false
    store.put(value, key)
    store.put(stamp, stampOf(key))
    await promisifyRequest(store.transaction)
    return true
  })
  if (!isReplaced) return undefined
  getChannel().postMessage([key])
  return stamp
}

export async function removeItem(key: string): Promise<void> {
  await delMany([key, stampOf(key)], entries)
  getChannel().postMessage([key])
}

export const getAllKeys = async (): Promise<string[]> => (await keys(entries)).filter((key) => typeof key === 'string')

export function onForeignChange(listener: (key: string) => void): () => void {
  const receive = (message: MessageEvent<string[]>) => message.data.forEach(listener)
  getChannel().addEventListener('message', receive)
  return () => getChannel().removeEventListener('message', receive)
}

export function onLoss(listener: () => void): () => void {
  lossListeners.add(listener)
  return () => void lossListeners.delete(listener)
}

import { createStore, promisifyRequest } from 'idb-keyval'
import { PromiseHelper } from '#/basics/PromiseHelper'
import {
  DownloadError,
  type DownloadOptions,
  type Folder,
  parseFilePath,
  parsePath,
  refusePage,
  START_BYTES,
} from './paths'
import { startServiceWorker } from './serviceWorker'
import { notifyFilesStored } from './storedFiles'

interface StoredFile {
  /** Not a blob: Safari's private windows refuse those. */
  content: Uint8Array<ArrayBuffer>
  type: string
}
/** An empty folder is null; undefined removes what is there. */
type Change = [key: string, file: StoredFile | null | undefined]

// The key of each file is its address where public/sw.js runs. A folder is there as long as something is below it; one
// that was made empty is an entry without a file, whose key ends with "/". A course has a thousand small files: here
// they are stored many at once, while each entry of the browser's caches would cost as much as a hundred of these.
const entries = createStore('app-files', 'entries')
const below = (key: string) => IDBKeyRange.bound(`${key}/`, `${key}0`, false, true) // "0" follows "/"

const types: Record<string, string> = {
  gif: 'image/gif',
  jpeg: 'image/jpeg',
  jpg: 'image/jpeg',
  json: 'application/json',
  m3u8: 'application/vnd.apple.mpegurl',
  m4a: 'audio/mp4',
  mp3: 'audio/mpeg',
  mp4: 'video/mp4',
  ogg: 'audio/ogg',
  png: 'image/png',
  srt: 'text/plain',
  svg: 'image/svg+xml',
  wav: 'audio/wav',
  webp: 'image/webp',
}

const storedFile = async (path: string, content: Blob | Uint8Array): Promise<StoredFile> => ({
  // A copy: a part of an archive would be stored with the whole archive.
  content: content instanceof Blob ? new Uint8Array(await content.arrayBuffer()) : content.slice(),
  type: types[path.slice(path.lastIndexOf('.') + 1).toLowerCase()] ?? 'application/octet-stream',
})

const WORKER_PATIENCE_MS = 10_000

/** The files' own addresses, by their keys: only without a service worker, which many browsers within other apps refuse. */
let ownAddresses: Map<string, string> | undefined

async function start() {
  try {
    await PromiseHelper.rejectAfterTimeout(startServiceWorker(), WORKER_PATIENCE_MS)
  } catch (error) {
    console.warn('The service worker did not start', error)
    ownAddresses = new Map()
    await entries('readonly', async (store) => {
      for (const key of await promisifyRequest(store.getAllKeys()))
        giveAddress(`${key}`, await promisifyRequest(store.get(key)))
    })
    notifyFilesStored()
  }
}

let started: Promise<void> | undefined

/** Resolves once addresses of stored files work. */
function ready() {
  started ??= start()
  return started
}

// The worker also opens the app offline, so start it even if no file is needed; but not before the first screen has
// loaded.
if (globalThis.navigator?.serviceWorker) {
  if (document.readyState === 'complete') void ready()
  else addEventListener('load', ready)
}

const keyIn = (folder: Folder, names: string[]) => ['/stored', folder, ...names.map(encodeURIComponent)].join('/')

function keyOf(path: string): string {
  const { folder, names } = parsePath(path)
  return keyIn(folder, names)
}

export function addressOf(path: string): string {
  const key = keyOf(path)
  return ownAddresses?.get(key) ?? key
}

function giveAddress(key: string, file: Change[1]) {
  URL.revokeObjectURL(ownAddresses?.get(key) ?? '')
  ownAddresses?.delete(key)
  if (file) ownAddresses?.set(key, URL.createObjectURL(new Blob([file.content], { type: file.type })))
}

/** All at once, or nothing. */
async function change(changes: Change[]) {
  await entries('readwrite', (store) => {
    for (const [key, file] of changes) file === undefined ? store.delete(key) : store.put(file, key)
    return promisifyRequest(store.transaction)
  })
  for (const [key, file] of changes) giveAddress(key, file)
}

async function find(path: string): Promise<StoredFile | undefined> {
  await ready()
  return entries('readonly', (store) => promisifyRequest(store.get(keyOf(path))))
}

async function read(path: string) {
  const found = await find(path)
  if (!found) throw new Error(`There is no file "${path}"`)
  return new Response(found.content)
}

/** Several at once, by their paths: all are stored or none. */
export async function writeAll(files: [path: string, content: Blob | Uint8Array][]): Promise<void> {
  await ready()
  const changes = files.map(async ([path, content]): Promise<Change> => {
    const { folder, names } = parseFilePath(path)
    return [keyIn(folder, names), await storedFile(path, content)]
  })
  await change(await Promise.all(changes))
}

export async function exists(path: string): Promise<boolean> {
  if (parsePath(path).names.length === 0 || (await find(path))) return true
  return (await entries('readonly', (store) => promisifyRequest(store.count(below(keyOf(path)))))) > 0
}

export async function size(path: string): Promise<number> {
  return (await find(path))?.content.length ?? -1
}

export const readText = async (path: string): Promise<string> => (await read(path)).text()
export const readBytes = async (path: string): Promise<Uint8Array> =>
  new Uint8Array(await (await read(path)).arrayBuffer())
export const writeText = (path: string, text: string): Promise<void> => writeAll([[path, new Blob([text])]])
export const writeBytes = (path: string, bytes: Uint8Array): Promise<void> => writeAll([[path, bytes]])

const keysBelow = (path: string) =>
  entries('readonly', (store) => promisifyRequest(store.getAllKeys(below(keyOf(path))))) as Promise<string[]>

/** The keys of a file or, if there is none, of all that lies in the folder of that name. */
const keysAt = async (path: string) => ((await find(path)) ? [keyOf(path)] : keysBelow(path))

export async function move(from: string, to: string): Promise<void> {
  parseFilePath(from)
  parseFilePath(to)
  const keys = await keysAt(from)
  if (keys.length === 0) throw new Error(`There is no file "${from}"`)
  const [source, target] = [keyOf(from), keyOf(to)]
  if (source === target) return
  const replaced = await keysAt(to)
  const moved = await entries('readonly', (store) => Promise.all(keys.map((key) => promisifyRequest(store.get(key)))))
  await change([
    ...[...replaced, ...keys].map((key): Change => [key, undefined]),
    ...keys.map((key, index): Change => [target + key.slice(source.length), moved[index]]),
  ])
}

export async function remove(path: string): Promise<void> {
  parseFilePath(path)
  await change((await keysAt(path)).map((key) => [key, undefined]))
}

export async function makeFolder(path: string): Promise<void> {
  await change([[`${keyOf(path)}/`, null]])
}

export async function list(path: string): Promise<string[]> {
  const start = `${keyOf(path)}/`.length
  const names = (await keysBelow(path)).map((key) => decodeURIComponent(key.slice(start).split('/')[0]))
  return [...new Set(names)].filter((name) => name !== '')
}

export async function copyFrom(address: string, path: string): Promise<void> {
  const response = await fetch(address)
  if (!response.ok) throw new DownloadError(response.status)
  await writeAll([[path, await response.blob()]])
}

/** In ms: the timeout for the next piece of a download. By itself, a browser waits for ever. */
const SILENCE = 30_000

export async function download(url: string, path: string, { onProgress, headers, body, signal }: DownloadOptions = {}) {
  parseFilePath(path)
  const end = new AbortController()
  const giveUp = () => end.abort()
  if (signal?.aborted) giveUp()
  signal?.addEventListener('abort', giveUp)
  let timer = setTimeout(giveUp, SILENCE)
  try {
    const method = body === undefined ? 'GET' : 'POST'
    const response = await fetch(url, { method, headers, body, signal: end.signal })
    if (!response.ok || !response.body) throw new DownloadError(response.status)
    const total = Number(response.headers.get('content-length') ?? 0)
    const chunks: Uint8Array<ArrayBuffer>[] = []
    let done = 0
    const reader = response.body.getReader()
    for (let piece = await reader.read(); !piece.done; piece = await reader.read()) {
      clearTimeout(timer)
      timer = setTimeout(giveUp, SILENCE)
      chunks.push(piece.value)
      done += piece.value.length
      // The length of a compressed answer is that of the compressed bytes.
      onProgress?.(done, total && Math.max(done, total))
    }
    const file = new Blob(chunks)
    refusePage(new Uint8Array(await file.slice(0, START_BYTES).arrayBuffer()))
    await writeAll([[path, file]])
    notifyFilesStored()
    return { status: response.status, size: done }
  } finally {
    clearTimeout(timer)
    signal?.removeEventListener('abort', giveUp)
  }
}

const ESTIMATE_PATIENCE_MS = 2000

/** Infinity where the browser doesn't tell: then only storing a file shows whether it fits. */
export async function freeSpace(): Promise<number> {
  const estimate = PromiseHelper.withTimeout(navigator.storage?.estimate?.(), ESTIMATE_PATIENCE_MS)
  const { quota = Number.POSITIVE_INFINITY, usage = 0 } = (await estimate.catch(() => undefined)) ?? {}
  return quota - usage
}

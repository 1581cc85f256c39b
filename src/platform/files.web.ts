import { PromiseHelper } from '#/basics/PromiseHelper'
import { DownloadError, type DownloadOptions, type Folder, parseFilePath, parsePath } from './paths'
import { startServiceWorker } from './serviceWorker'
import { filesStored } from './storedFiles'

// Each file is an entry of this cache, whose place is its address where public/sw.js runs; a folder is an empty entry
// whose place ends with "/".
const files = () => caches.open('files')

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

const WORKER_PATIENCE_MS = 10_000

/** By their places in the cache. Only where a browser refuses the app a service worker, as many do within other apps. */
let ownAddresses: Map<string, string> | undefined

async function start() {
  try {
    await PromiseHelper.rejectAfterTimeout(startServiceWorker(), WORKER_PATIENCE_MS)
  } catch (error) {
    console.warn('The service worker did not start', error)
    const cache = await files()
    ownAddresses = new Map()
    for (const { url } of await cache.keys()) {
      const file = await cache.match(url)
      if (file) ownAddresses.set(new URL(url).pathname, URL.createObjectURL(await file.blob()))
    }
    filesStored()
  }
}

let started: Promise<void> | undefined

/** Nobody learns of a stored file before its address works. */
function ready() {
  started ??= start()
  return started
}

// The worker also opens the app without a connection, so it starts even if nobody asks for a file; but not before the
// first screen has what it needs.
if (globalThis.navigator?.serviceWorker) {
  if (document.readyState === 'complete') void ready()
  else addEventListener('load', ready)
}

const placeIn = (folder: Folder, names: string[]) => ['/stored', folder, ...names.map(encodeURIComponent)].join('/')

function placeOf(path: string): string {
  const { folder, names } = parsePath(path)
  return placeIn(folder, names)
}

export function addressOf(path: string): string {
  const place = placeOf(path)
  return ownAddresses?.get(place) ?? place
}

async function put(place: string, file: Response) {
  const address = ownAddresses && URL.createObjectURL(await file.clone().blob())
  await (await files()).put(place, file)
  if (address) ownAddresses?.set(place, address)
}

async function drop(place: string): Promise<boolean> {
  URL.revokeObjectURL(ownAddresses?.get(place) ?? '')
  ownAddresses?.delete(place)
  return (await files()).delete(place)
}

const find = async (path: string) => {
  await ready()
  return (await files()).match(placeOf(path))
}

const read = async (path: string) => {
  const found = await find(path)
  if (!found) throw new Error(`There is no file "${path}"`)
  return found
}

async function write(path: string, content: Blob) {
  await ready()
  const { folder, names } = parseFilePath(path)
  await makeFolders(folder, names.slice(0, -1))
  const type = types[path.slice(path.lastIndexOf('.') + 1).toLowerCase()] ?? 'application/octet-stream'
  const headers = { 'content-type': type, 'content-length': `${content.size}` }
  await put(placeIn(folder, names), new Response(content, { headers }))
}

async function makeFolders(folder: Folder, names: string[]) {
  const cache = await files()
  for (let depth = names.length; depth > 0; depth--) {
    const place = `${placeIn(folder, names.slice(0, depth))}/`
    // Where a folder is, those above it are, too.
    if (await cache.match(place)) return
    await cache.put(place, new Response())
  }
}

/** The places of all that lies below a folder, at any depth. */
async function below(path: string): Promise<string[]> {
  const start = `${placeOf(path)}/`
  const places = (await (await files()).keys()).map(({ url }) => new URL(url).pathname)
  return places.filter((place) => place.startsWith(start))
}

export async function exists(path: string): Promise<boolean> {
  if (parsePath(path).names.length === 0 || (await find(path))) return true
  return (await (await files()).match(`${placeOf(path)}/`)) !== undefined
}

export async function size(path: string): Promise<number> {
  const found = await find(path)
  return found ? Number(found.headers.get('content-length')) : -1
}

export const readText = async (path: string): Promise<string> => (await read(path)).text()
export const readBytes = async (path: string): Promise<Uint8Array> =>
  new Uint8Array(await (await read(path)).arrayBuffer())
export const writeText = (path: string, text: string): Promise<void> => write(path, new Blob([text]))
export const writeBytes = (path: string, bytes: Uint8Array): Promise<void> =>
  write(path, new Blob([bytes as Uint8Array<ArrayBuffer>]))

export async function move(from: string, to: string): Promise<void> {
  parseFilePath(from)
  const { folder, names } = parseFilePath(to)
  const [source, target] = [placeOf(from), placeOf(to)]
  const moved = (await find(from)) ? [source] : await below(from)
  if (moved.length === 0) throw new Error(`There is no file "${from}"`)
  if (source === target) return
  await remove(to)
  await makeFolders(folder, names.slice(0, -1))
  const cache = await files()
  for (const place of moved) {
    const entry = await cache.match(place)
    if (entry) await put(target + place.slice(source.length), entry)
    await drop(place)
  }
}

export async function copyFrom(address: string, path: string): Promise<void> {
  const response = await fetch(address)
  if (!response.ok) throw new DownloadError(response.status)
  await write(path, await response.blob())
}

export async function remove(path: string): Promise<void> {
  parseFilePath(path)
  if (await drop(placeOf(path))) return
  // From the inside out: a folder must not be missing while files are left in it.
  for (const place of (await below(path)).sort().reverse()) await drop(place)
}

export async function makeFolder(path: string): Promise<void> {
  const { folder, names } = parsePath(path)
  await makeFolders(folder, names)
}

export async function list(path: string): Promise<string[]> {
  const start = `${placeOf(path)}/`.length
  const names = (await below(path)).map((place) => decodeURIComponent(place.slice(start).split('/')[0]))
  return [...new Set(names)].filter((name) => name !== '')
}

export async function download(url: string, path: string, { onProgress, headers, body }: DownloadOptions = {}) {
  parseFilePath(path)
  const response = await fetch(url, { method: body === undefined ? 'GET' : 'POST', headers, body })
  if (!response.ok || !response.body) throw new DownloadError(response.status)
  const total = Number(response.headers.get('content-length') ?? 0)
  const chunks: Uint8Array<ArrayBuffer>[] = []
  let done = 0
  const reader = response.body.getReader()
  for (let piece = await reader.read(); !piece.done; piece = await reader.read()) {
    chunks.push(piece.value)
    done += piece.value.length
    // The length of a packed answer is that of the packed bytes.
    onProgress?.(done, total && Math.max(done, total))
  }
  await write(path, new Blob(chunks))
  filesStored()
  return { status: response.status, size: done }
}

export async function freeSpace(): Promise<number> {
  const { quota = 0, usage = 0 } = await navigator.storage.estimate()
  return quota - usage
}

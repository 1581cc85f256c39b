import { DownloadError, type DownloadOptions, type Folder, parseFilePath, parsePath } from './paths'
import { startServiceWorker } from './serviceWorker'
import { filesStored } from './storedFiles'

// Each file is an entry of this cache under its address; a folder is an empty entry whose address ends with "/".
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

let started: Promise<void> | undefined

/** Nobody learns of a stored file before its address works. */
function ready() {
  if (!started) {
    started = startServiceWorker()
    started.catch(() => {
      started = undefined
    })
  }
  return started
}

// The worker also opens the app without a connection, so it starts even if nobody asks for a file; but not before the
// first screen has what it needs.
if (globalThis.navigator?.serviceWorker) {
  const start = () => void ready().catch((error) => console.warn('The service worker did not start', error))
  if (document.readyState === 'complete') start()
  else addEventListener('load', start)
}

const addressIn = (folder: Folder, names: string[]) => ['/stored', folder, ...names.map(encodeURIComponent)].join('/')

export function addressOf(path: string): string {
  const { folder, names } = parsePath(path)
  return addressIn(folder, names)
}

const find = async (path: string) => {
  await ready()
  return (await files()).match(addressOf(path))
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
  await (await files()).put(addressIn(folder, names), new Response(content, { headers }))
}

async function makeFolders(folder: Folder, names: string[]) {
  const cache = await files()
  for (let depth = names.length; depth > 0; depth--) {
    const address = `${addressIn(folder, names.slice(0, depth))}/`
    // Where a folder is, those above it are, too.
    if (await cache.match(address)) return
    await cache.put(address, new Response())
  }
}

/** The addresses of all that lies below a folder, at any depth. */
async function below(path: string): Promise<string[]> {
  const start = `${addressOf(path)}/`
  const addresses = (await (await files()).keys()).map(({ url }) => new URL(url).pathname)
  return addresses.filter((address) => address.startsWith(start))
}

export async function exists(path: string): Promise<boolean> {
  if (parsePath(path).names.length === 0 || (await find(path))) return true
  return (await (await files()).match(`${addressOf(path)}/`)) !== undefined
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
  const [source, target] = [addressOf(from), addressOf(to)]
  const moved = (await find(from)) ? [source] : await below(from)
  if (moved.length === 0) throw new Error(`There is no file "${from}"`)
  if (source === target) return
  await remove(to)
  await makeFolders(folder, names.slice(0, -1))
  const cache = await files()
  for (const address of moved) {
    const entry = await cache.match(address)
    if (entry) await cache.put(target + address.slice(source.length), entry)
    await cache.delete(address)
  }
}

export async function copyFrom(address: string, path: string): Promise<void> {
  const response = await fetch(address)
  if (!response.ok) throw new DownloadError(response.status)
  await write(path, await response.blob())
}

export async function remove(path: string): Promise<void> {
  parseFilePath(path)
  const cache = await files()
  if (await cache.delete(addressOf(path))) return
  // From the inside out: a folder must not be missing while files are left in it.
  for (const address of (await below(path)).sort().reverse()) await cache.delete(address)
}

export async function makeFolder(path: string): Promise<void> {
  const { folder, names } = parsePath(path)
  await makeFolders(folder, names)
}

export async function list(path: string): Promise<string[]> {
  const start = `${addressOf(path)}/`.length
  const names = (await below(path)).map((address) => decodeURIComponent(address.slice(start).split('/')[0]))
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

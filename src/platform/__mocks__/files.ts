import { DownloadError, type DownloadOptions, parseFilePath, parsePath } from '../paths'

const files = new Map<string, Uint8Array>()
const folders = new Set<string>()

const key = (path: string) => {
  const { folder, names } = parsePath(path)
  return [folder, ...names].join('/')
}
const below = (path: string) => [...files.keys()].filter((name) => name.startsWith(`${key(path)}/`))

export const addressOf = (path: string) => `file:///${key(path)}`
export const exists = async (path: string) =>
  files.has(key(path)) || folders.has(key(path)) || below(path).length > 0 || parsePath(path).names.length === 0
export const size = async (path: string) => files.get(key(path))?.length ?? -1

export async function readBytes(path: string) {
  const bytes = files.get(key(path))
  if (!bytes) throw new Error(`There is no file "${path}"`)
  return bytes
}
export const readText = async (path: string) => new TextDecoder().decode(await readBytes(path))

export async function writeBytes(path: string, bytes: Uint8Array) {
  parseFilePath(path)
  files.set(key(path), bytes)
}
export const writeText = (path: string, text: string) => writeBytes(path, new TextEncoder().encode(text))

export async function move(from: string, to: string) {
  const [source, target] = [key(from), key(to)]
  for (const name of [...below(from), ...(files.has(source) ? [source] : [])]) {
    files.set(target + name.slice(source.length), files.get(name) as Uint8Array)
    files.delete(name)
  }
}

export async function remove(path: string) {
  parseFilePath(path)
  for (const name of [key(path), ...below(path)]) files.delete(name)
  folders.delete(key(path))
}

export const makeFolder = async (path: string) => void folders.add(key(path))
export const list = async (path: string) => [
  ...new Set(below(path).map((name) => name.slice(key(path).length + 1).split('/')[0])),
]
export const copyFrom = async (address: string, path: string) =>
  writeBytes(path, await readBytes(address.replace('file:///documents', '').replace('file:///cache', 'cache:')))

/** Goes through the global fetch, which a test replaces. */
export async function download(url: string, path: string, { onProgress, headers, body }: DownloadOptions = {}) {
  const response = await fetch(url, { method: body === undefined ? 'GET' : 'POST', headers, body })
  if (!response.ok) throw new DownloadError(response.status)
  const bytes = new Uint8Array(await response.arrayBuffer())
  onProgress?.(bytes.length, bytes.length)
  await writeBytes(path, bytes)
  return { status: response.status, size: bytes.length }
}

export const freeSpace = async () => 1e10

import { Directory, File, Paths } from 'expo-file-system'
import {
  DownloadError,
  type DownloadOptions,
  type Folder,
  parseFilePath,
  parsePath,
  refusePage,
  START_BYTES,
} from './paths'
import { notifyFilesStored } from './storedFiles'

const bases: Partial<Record<Folder, string>> = {}

function addressIn(folder: Folder, names: string[]): string {
  bases[folder] ??= (folder === 'cache' ? Paths.cache : Paths.document).uri.replace(/\/*$/, '')
  return [bases[folder], ...names.map(encodeURIComponent)].join('/')
}

/** The address under which images, sounds and videos take a stored file. */
export function addressOf(path: string): string {
  const { folder, names } = parsePath(path)
  return addressIn(folder, names)
}

/** Opens a file for writing: its folder exists then. */
function target(path: string): File {
  const { folder, names } = parseFilePath(path)
  new Directory(addressIn(folder, names.slice(0, -1))).create({ intermediates: true, idempotent: true })
  return new File(addressIn(folder, names))
}

/** Whether there is a file or a folder at this path. */
export const exists = async (path: string): Promise<boolean> => Paths.info(addressOf(path)).exists

/** In bytes; -1 when there is no such file. */
export async function size(path: string): Promise<number> {
  const file = new File(addressOf(path))
  return file.exists ? file.size : -1
}

export const readText = (path: string): Promise<string> => new File(addressOf(path)).text()
export const readBytes = (path: string): Promise<Uint8Array> => new File(addressOf(path)).bytes()
export const writeText = async (path: string, text: string): Promise<void> => target(path).write(text)
export const writeBytes = async (path: string, bytes: Uint8Array): Promise<void> => target(path).write(bytes)

/** Moves a file or a folder, replacing what was there. */
export async function move(from: string, to: string): Promise<void> {
  parseFilePath(from)
  const address = addressOf(from)
  const destination = target(to)
  if (Paths.info(address).isDirectory) {
    await remove(to)
    await new Directory(address).move(new Directory(addressOf(to)))
  } else await new File(address).move(destination, { overwrite: true })
}

/** Copies what an address of the device shows (a chosen photo, a recording) into a file of the app. */
export const copyFrom = (address: string, path: string): Promise<void> =>
  new File(address).copy(target(path), { overwrite: true })

/** Deletes a file or a folder with all that is in it; a missing one is fine. */
export async function remove(path: string): Promise<void> {
  parseFilePath(path)
  const address = addressOf(path)
  const { exists, isDirectory } = Paths.info(address)
  if (exists) (isDirectory ? new Directory(address) : new File(address)).delete()
}

export async function makeFolder(path: string): Promise<void> {
  new Directory(addressOf(path)).create({ intermediates: true, idempotent: true })
}

/** The names of the files and folders right in this folder; none when it is missing. */
export async function list(path: string): Promise<string[]> {
  const folder = new Directory(addressOf(path))
  return folder.exists ? folder.list().map((entry) => entry.name) : []
}

const PARTIAL = 'cache:/downloads'
const startedAt = Date.now()
let downloads = 0

/** Deletes partial downloads of earlier runs. */
async function removeBroken(): Promise<void> {
  for (const name of await list(PARTIAL)) if (Number.parseInt(name, 10) < startedAt) await remove(`${PARTIAL}/${name}`)
}

function startOf(file: File): Uint8Array {
  const handle = file.open()
  try {
    return handle.readBytes(START_BYTES)
  } finally {
    handle.close()
  }
}

/**
 * Downloads into a file, which appears only when it is complete. Rejects with a DownloadError when the server refuses.
 */
export async function download(url: string, path: string, options: DownloadOptions = {}) {
  const { onProgress, headers, body, signal } = options
  if (body !== undefined) {
    const response = await fetch(url, { method: 'POST', headers, body, signal })
    if (!response.ok) throw new DownloadError(response.status)
    const bytes = new Uint8Array(await response.arrayBuffer())
    refusePage(bytes.subarray(0, START_BYTES))
    await writeBytes(path, bytes)
    notifyFilesStored()
    return { status: response.status, size: bytes.length }
  }

  if (downloads === 0) removeBroken().catch((error) => console.warn('A broken download could not be deleted', error))
  const partial = target(`${PARTIAL}/${Date.now()}-${++downloads}`)
  try {
    const report = onProgress && {
      onProgress: ({ bytesWritten, totalBytes }: { bytesWritten: number; totalBytes: number }) =>
        onProgress(bytesWritten, Math.max(0, totalBytes)),
    }
    await File.downloadFileAsync(url, partial, { headers, idempotent: true, signal, ...report })
    refusePage(startOf(partial))
    const { size } = partial
    await partial.move(target(path), { overwrite: true })
    notifyFilesStored()
    return { status: 200, size }
  } catch (error) {
    if (partial.exists) partial.delete()
    // The library tells the status only in its message.
    const status = /(?:status:?|HTTP) (\d{3})/.exec(String(error))?.[1]
    throw status ? new DownloadError(Number(status)) : error
  }
}

/** Free bytes for the app's files. */
export const freeSpace = async (): Promise<number> => Paths.availableDiskSpace

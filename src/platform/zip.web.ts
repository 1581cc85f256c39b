import { readBytes, writeAll } from './files.web'
import { parsePath } from './paths'
import { notifyFilesStored } from './storedFiles'
import { readZipEntries } from './zipEntries'

const pause = () => new Promise((resolve) => setTimeout(resolve))

/** The app stays awake meanwhile: the work is done in slices of a few milliseconds. */
export async function unzip(archive: string, folder: string, onProgress?: (share: number) => void): Promise<void> {
  const entries = readZipEntries(await readBytes(archive))
  for (const { name } of entries) parsePath(name)

  let sliceStart = performance.now()
  let files: [path: string, content: Uint8Array][] = []
  for (const [index, { name, unpack }] of entries.entries()) {
    // Folders are there with their files.
    if (!name.endsWith('/')) files.push([`${folder}/${name}`, unpack()])
    if (performance.now() - sliceStart < 8 && index < entries.length - 1) continue
    await writeAll(files)
    await pause()
    files = []
    sliceStart = performance.now()
    onProgress?.((index + 1) / entries.length)
  }
  notifyFilesStored()
}

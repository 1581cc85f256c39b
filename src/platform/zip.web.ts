import { makeFolder, readBytes, writeBytes } from './files'
import { parsePath } from './paths'
import { filesStored } from './storedFiles'
import { readZipEntries } from './zipEntries'

const pause = () => new Promise((resolve) => setTimeout(resolve))

/** The app stays awake meanwhile: the work is done in slices of a few milliseconds. */
export async function unzip(archive: string, folder: string, onProgress?: (share: number) => void): Promise<void> {
  const entries = readZipEntries(await readBytes(archive))
  for (const { name } of entries) parsePath(name)
  await makeFolder(folder)

  let sliceStart = performance.now()
  let writes: Promise<void>[] = []
  for (const [index, { name, unpack }] of entries.entries()) {
    const path = `${folder}/${name}`
    writes.push(name.endsWith('/') ? makeFolder(path) : writeBytes(path, unpack()))
    if (performance.now() - sliceStart < 8 && writes.length < 20 && index < entries.length - 1) continue
    await Promise.all(writes)
    await pause()
    writes = []
    sliceStart = performance.now()
    onProgress?.((index + 1) / entries.length)
  }
  filesStored()
}

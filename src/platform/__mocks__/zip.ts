import { readBytes, writeBytes } from '../files'
import { parsePath } from '../paths'
import { readZipEntries } from '../zipEntries'

export async function unzip(archive: string, folder: string, onProgress?: (share: number) => void) {
  const entries = readZipEntries(await readBytes(archive)).filter(({ name }) => !name.endsWith('/'))
  for (const { name } of entries) parsePath(name)
  for (const { name, unpack } of entries) await writeBytes(`${folder}/${name}`, unpack())
  onProgress?.(1)
}

import { listContents, unzip as unpack } from 'react-native-zip-archive'
import { addressOf, makeFolder } from './files'
import { parsePath } from './paths'
import { notifyFilesStored } from './storedFiles'

const nativePath = (path: string) => decodeURIComponent(addressOf(path).replace(/^file:\/\//, ''))

/**
 * Unpacks an archive into a folder. Rejects, before anything is written, when an entry would leave the folder.
 * `onProgress` gets the share that is done; on phones only the end, as the library doesn't say which archive it means.
 */
export async function unzip(archive: string, folder: string, onProgress?: (share: number) => void): Promise<void> {
  for (const entry of await listContents(nativePath(archive))) parsePath(entry.path)
  await makeFolder(folder)
  await unpack(nativePath(archive), nativePath(folder))
  notifyFilesStored()
  onProgress?.(1)
}

import fs from 'node:fs'
import path from 'node:path'
import { archive as pack } from '../../cloud/archives'
import { checksumOfTables, listTables } from '../../src/texts/checksum'

const TEXTS = path.join(__dirname, '../../src/texts')
const ARCHIVE = 'Translations/texts.zip'

/**
 * Packs the app's own text tables for download. Not committed: a device prefers downloaded tables to those it was
 * built with, so an archive older than the app would hide every text that was changed since. For the same reason its
 * version is the time of the last change. By the checksum, a device knows those that it was built with.
 */
export function packTexts(filesFolder: string) {
  const tables = listTables()
  const version = Math.floor(Math.max(...tables.map((file) => fs.statSync(path.join(TEXTS, file)).mtimeMs)) / 1000)
  const archive = path.join(filesFolder, ARCHIVE)
  const packed = fs.statSync(archive, { throwIfNoEntry: false })
  // Its time is that of its tables: one that was copied with the folder may hold the tables of another checkout.
  if (!packed || Math.floor(packed.mtimeMs / 1000) !== version) {
    const files = Object.fromEntries(
      tables.map((file) => [file, new Uint8Array(fs.readFileSync(path.join(TEXTS, file)))]),
    )
    fs.mkdirSync(path.dirname(archive), { recursive: true })
    const unfinished = `${archive}.${process.pid}`
    fs.writeFileSync(unfinished, pack(files))
    fs.utimesSync(unfinished, version, version)
    fs.renameSync(unfinished, archive)
  }
  const languages = tables.map((file) => file.replace('.json', ''))
  return { path: ARCHIVE, version, languages, checksum: checksumOfTables() }
}

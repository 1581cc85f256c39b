import { createHash, createHmac, randomUUID } from 'node:crypto'
import fs from 'node:fs'
import path from 'node:path'
import { signingKey } from '../accounts/tokens'
import { Journal } from '../Journal'
import { findFile, typeOf } from '../sendFile'
import { isPacked, pack } from './packing'

interface Entry {
  path: string
  /** Name of the file in the data folder; storage paths may hold what a disk's names can't. Empty once it is deleted. */
  blob: string
  size: number
  contentType: string
  timeCreated: string
}

export interface StoredFile extends Omit<Entry, 'blob'> {
  /** Where its content lies on this machine. */
  file: string
}

/** Returns the path without empty segments, as the SDK writes it. */
const normalize = (storagePath: string) => storagePath.split('/').filter(Boolean).join('/')

/** File storage: what was uploaded, and below it the sample files, which stay as they are. */
export class Files {
  private readonly entries = new Map<string, Entry>()
  private readonly journal: Journal<Entry>
  /** Packed contents, by file and time. */
  private readonly packed = new Map<string, Uint8Array>()
  private readonly folder: string
  private readonly key: Buffer

  constructor(
    dataFolder: string,
    private readonly samples: string,
  ) {
    this.key = signingKey(dataFolder)
    this.folder = path.join(dataFolder, 'files')
    fs.mkdirSync(this.folder, { recursive: true })
    this.journal = new Journal(dataFolder, 'files', {
      load: (snapshot) => {
        for (const entry of snapshot as Entry[]) this.entries.set(entry.path, entry)
      },
      replay: (entry) => this.entries.set(entry.path, entry),
      snapshot: () => [...this.entries.values()],
    })
    // An upload that broke off has left its content without an entry.
    const known = new Set([...this.entries.values()].map(({ blob }) => blob))
    for (const blob of fs.readdirSync(this.folder)) if (!known.has(blob)) fs.rmSync(path.join(this.folder, blob))
  }

  find(storagePath: string): StoredFile | null {
    const name = normalize(storagePath)
    const entry = this.entries.get(name)
    if (entry && !entry.blob) return null
    if (entry) return { ...entry, file: path.join(this.folder, entry.blob) }
    const file = findFile(this.samples, name)
    if (!file) return null
    const { size, mtime } = fs.statSync(file)
    return { path: name, file, size, contentType: typeOf(name), timeCreated: mtime.toISOString() }
  }

  /** Returns the content as it is sent. On the disk, no file is packed. */
  readPacked({ path, file, timeCreated }: StoredFile): Uint8Array {
    const key = `${file} ${timeCreated}`
    const content = this.packed.get(key) ?? pack(path, fs.readFileSync(file))
    if (isPacked(path)) this.packed.set(key, content)
    return content
  }

  /** The MD5 sums of the files whose names begin with `start`, by name. */
  checksums(start: string): Record<string, string> {
    const folder = path.join(this.samples, start)
    const samples = fs.existsSync(folder) ? fs.readdirSync(folder, { recursive: true, encoding: 'utf8' }) : []
    const names = [...this.entries.keys(), ...samples.map((name) => start + name.split(path.sep).join('/'))]
    const checksums: Record<string, string> = {}
    for (const name of names) {
      const found = name.startsWith(start) && this.find(name)
      if (found) checksums[name] = createHash('md5').update(this.readPacked(found)).digest('base64')
    }
    return checksums
  }

  save(storagePath: string, content: Uint8Array, contentType = typeOf(storagePath)): void {
    const name = normalize(storagePath)
    const blob = randomUUID()
    fs.writeFileSync(path.join(this.folder, blob), content)
    const timeCreated = new Date().toISOString()
    this.replace({ path: name, blob, size: content.length, contentType, timeCreated })
  }

  /** A sample file stays on the disk, and is found no more. */
  delete(storagePath: string): void {
    this.replace({ path: normalize(storagePath), blob: '', size: 0, contentType: '', timeCreated: '' })
  }

  private replace(entry: Entry): void {
    const old = this.entries.get(entry.path)
    this.journal.record(entry)
    if (old?.blob) fs.rmSync(path.join(this.folder, old.blob), { force: true })
  }

  /** The secret part of a file's download address, with which any client may load the file. */
  tokenFor(storagePath: string): string {
    return createHmac('sha256', this.key)
      .update(`file ${normalize(storagePath)}`)
      .digest('base64url')
  }

  /** The address, below the cloud's own, that downloads the file. */
  downloadAddress(storagePath: string): string {
    const name = normalize(storagePath)
    return `/v0/b/local/o/${encodeURIComponent(name)}?alt=media&token=${this.tokenFor(name)}`
  }

  close(): void {
    this.journal.close()
  }
}

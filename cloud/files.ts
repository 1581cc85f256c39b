import { createHash } from 'node:crypto'
import { pack } from '../local-cloud/files/packing'
import type { Owner } from './Owner'

const AT_ONCE = 10

type Read = (name: string) => Uint8Array

/** Which of these files the cloud doesn't have, and which it has with another content. */
export async function compareFiles(owner: Owner, names: string[], read: Read) {
  const folders = new Set(names.map((name) => name.slice(0, name.indexOf('/') + 1)))
  const stored: Record<string, string> = {}
  for (const folder of folders) Object.assign(stored, await owner.readChecksums(folder))
  const missing = names.filter((name) => !Object.hasOwn(stored, name))
  const isChanged = (name: string) =>
    stored[name] !==
    createHash('md5')
      .update(pack(name, read(name)))
      .digest('base64')
  return { missing, changed: names.filter((name) => Object.hasOwn(stored, name) && isChanged(name)) }
}

/** Writes the files that the cloud lacks or has otherwise. So a second run goes on where the first broke off. */
export async function writeFiles(owner: Owner, names: string[], read: Read): Promise<void> {
  const { missing, changed } = await compareFiles(owner, names, read)
  const wanted = [...missing, ...changed]
  for (let start = 0; start < wanted.length; start += AT_ONCE)
    await Promise.all(wanted.slice(start, start + AT_ONCE).map((name) => owner.writeFile(name, read(name))))
}

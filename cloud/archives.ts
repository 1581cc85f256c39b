import { createHash } from 'node:crypto'
import { type Zippable, zipSync } from 'fflate'

export type Files = Record<string, Uint8Array>

/** A fixed date: the same input gives the same archive, byte for byte. */
const STAMP = new Date(2021, 1, 12)

export function archive(files: Files): Uint8Array {
  const entries: Zippable = {}
  // Pictures and sounds are compressed already.
  for (const name of Object.keys(files).sort()) entries[name] = [files[name], { level: name.endsWith('.json') ? 9 : 0 }]
  return zipSync(entries, { mtime: STAMP })
}

/**
 * The same files in several archives, each with its number. Devices fetch them one by one, in the order in which the
 * database sorts their names: 02 before 10. The first one is the smallest, as a newcomer's first card waits for it.
 */
export function archiveInParts(files: Files, count: number): [number: string, archive: Uint8Array][] {
  const names = Object.keys(files)
  const startOf = (index: number) => Math.ceil(names.length * (index / count) ** 1.5)
  return Array.from({ length: count }, (_, index) => {
    const part = names.slice(startOf(index), startOf(index + 1))
    const number = `${index + 1}`.padStart(`${count}`.length, '0')
    return [number, archive(Object.fromEntries(part.map((name) => [name, files[name]])))]
  })
}

/** A short hash of a file's name and content. */
const hashOf = (name: string, content: Uint8Array) =>
  createHash('sha1').update(`${name}\n`).update(content).digest('hex').slice(0, 8)

/** What a course notes of its pictures and sounds, to know later which ones are new. */
export const hashesOf = (files: Files) =>
  Object.entries(files)
    .map(([name, content]) => hashOf(name, content))
    .join(' ')

export function newFiles(files: Files, noted = ''): Files {
  const known = new Set(noted.split(' '))
  return Object.fromEntries(Object.entries(files).filter(([name, content]) => !known.has(hashOf(name, content))))
}

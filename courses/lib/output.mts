import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { fileURLToPath } from 'node:url'
import { archive } from '../../cloud/archives.ts'

export const repository = fileURLToPath(new URL('../..', import.meta.url))
export const contentFolder = path.join(repository, 'local-cloud/content')
export const seedFolder = path.join(repository, 'src/content/seeds')

/** The cloud makes the first, `npm run art` the second, `npm run film` the third. */
const MADE_ELSEWHERE = ['Translations/', 'Images/Invitations/', 'Films/']

const stored = new Map<string, Uint8Array>()

/** Puts a file into the cloud's file storage. Returns its path there. */
export function store(storagePath: string, content: Uint8Array | object): string {
  if (stored.has(storagePath)) throw new Error(`${storagePath} is stored twice`)
  const bytes = content instanceof Uint8Array ? content : new TextEncoder().encode(JSON.stringify(content))
  stored.set(storagePath, bytes)
  return storagePath
}

/** For drawings that may have been made by hand since: a file that is there stays. */
export function storeDrawing(storagePath: string, make: () => Uint8Array): string {
  const file = path.join(contentFolder, 'files', storagePath)
  return store(storagePath, existsSync(file) ? readFileSync(file) : make())
}

export const storeArchive = (storagePath: string, files: Record<string, Uint8Array>) =>
  store(storagePath, archive(files))

export const sizeOf = (storagePath: string) => stored.get(storagePath)?.length ?? 0

/** Writes what has changed and removes what is no longer made. */
export function writeStorage(): void {
  const folder = path.join(contentFolder, 'files')
  const old = existsSync(folder) ? readdirSync(folder, { recursive: true, withFileTypes: true }) : []
  for (const entry of old) {
    const file = path.join(entry.parentPath, entry.name)
    const name = path.relative(folder, file).split(path.sep).join('/')
    const isOurs = !MADE_ELSEWHERE.some((folder) => name.startsWith(folder))
    if (entry.isFile() && isOurs && !stored.has(name)) rmSync(file)
  }
  for (const [name, bytes] of stored) write(path.join(folder, name), bytes)
}

/** In SubRip's form. Times are in seconds. */
export const subtitles = (lines: { from: number; to: number; text: string }[]) =>
  lines.map(({ from, to, text }, index) => `${index + 1}\n${stamp(from)} --> ${stamp(to)}\n${text}\n`).join('\n')

/** 62.5 is 00:01:02,500. */
const stamp = (time: number) => new Date(Math.round(time * 1000)).toISOString().slice(11, 23).replace('.', ',')

export const writeJson = (file: string, value: unknown) => write(file, readable(value))

/** JSON for files that people edit. */
export const readable = (value: unknown) => new TextEncoder().encode(toJson(value))

function write(file: string, bytes: Uint8Array): void {
  if (existsSync(file) && Buffer.compare(readFileSync(file), bytes) === 0) return
  mkdirSync(path.dirname(file), { recursive: true })
  writeFileSync(file, bytes)
}

/** One line for each record near the leaves: readable differences without a line for every value. */
function toJson(value: unknown, indent = ''): string {
  const line = JSON.stringify(value)
  if (line === undefined) throw new Error('Nothing to write')
  if (line.length + indent.length <= 160 || value === null || typeof value !== 'object') return line
  const deeper = `${indent} `
  const rows = Array.isArray(value)
    ? value.map((item) => deeper + toJson(item, deeper))
    : Object.entries(value)
        .filter(([, item]) => item !== undefined)
        .map(([key, item]) => `${deeper}${JSON.stringify(key)}: ${toJson(item, deeper)}`)
  const [open, close] = Array.isArray(value) ? '[]' : '{}'
  return `${open}\n${rows.join(',\n')}\n${indent}${close}${indent ? '' : '\n'}`
}

import { createReadStream, readFileSync } from 'node:fs'
import { compareKeys } from '../local-cloud/database/Tree'
import { rulesFile } from '../local-cloud/places'
import type { Owner } from './Owner'
import { NUMBERED } from './raiseNumbers'

type Tree = Record<string, unknown>

/** In characters: a write ends with the first entry beyond it. */
const AT_ONCE = 5_000_000
/** What a device doesn't send again when the cloud has lost a learner's record; of phones, each sends its own token. */
const NOT_SENT = ['clubs', 'challengeLeague', 'challenges', 'notificationTokens']

/** How many names lead to the entries of a part: its own, in one case also a challenge's and the month. */
const levelOf = (part = '') => (part.includes('challengeLeagues') ? 3 : 1)

/**
 * A saved database can be more than a program holds. So it comes in pieces: each is JSON like the whole one, but has
 * entries of one place alone, as many as go at once.
 */
async function* piecesOf(file: string): AsyncGenerator<string> {
  /** What opened each level around the current place: `{`, then `"users":{` … */
  const way: string[] = []
  let [text, at, start, isQuoted] = ['', 0, 0, false]
  for await (const chunk of createReadStream(file, { encoding: 'utf8', highWaterMark: 1_000_000 })) {
    text += chunk
    for (; at < text.length; at++) {
      const sign = text[at]
      // The next one is escaped.
      if (sign === '\\') at++
      else if (sign === '"') isQuoted = !isQuoted
      if (isQuoted || !'{}[],'.includes(sign)) continue
      if (sign === '{' || sign === '[') way.push(text.slice(start, at + 1))
      if (sign === '}' || sign === ']') way.pop()
      start = at + 1
      // Between two places a piece always ends, between entries once it is long. Lists stay whole.
      const level = levelOf(way[1]) + (at > AT_ONCE ? 1 : 0)
      if (sign !== ',' || way.length > level || way.some((step) => step.endsWith('['))) continue
      yield text.slice(0, at) + '}'.repeat(way.length)
      const beginning = way.join('')
      text = beginning + text.slice(start)
      start = beginning.length
      at = start - 1
    }
  }
  yield text
}

/** A list means something only as a whole. */
const isTree = (value: unknown): value is Tree => typeof value === 'object' && value !== null && !Array.isArray(value)

/** The copy's pieces, without what stands under these names. */
async function* readCopy(file: string, without?: ReadonlySet<string>): AsyncGenerator<Tree> {
  for await (const piece of piecesOf(file)) {
    let copy: unknown
    try {
      copy = JSON.parse(piece, without && ((name, value) => (without.has(name) ? undefined : value)))
    } catch {}
    if (!isTree(copy) || Object.keys(copy).length === 0) throw new Error(`${file} is no unpacked copy, or breaks off.`)
    yield copy
  }
}

/** Returns the `level` names that lead to a piece's entries, and the entries. */
function entriesOf(piece: Tree, level: number): [place: string[], entries: Tree] {
  const [name] = Object.keys(piece)
  const inner = piece[name]
  if (level === 0 || !isTree(inner)) return [[], piece]
  const [place, entries] = entriesOf(inner, level - 1)
  return [[name, ...place], entries]
}

/** Of learners whose record is there, a copy has nothing newer: it adds only what devices don't send. */
function keepRecords(copy: Tree, now: Tree) {
  for (const [id, record] of Object.entries(copy)) {
    const { user } = (now[id] ?? {}) as { user?: { FirebaseId?: string } }
    // Devices write single values also where the record is gone.
    if (!user?.FirebaseId) delete now[id]
    else copy[id] = Object.fromEntries(Object.entries(record as Tree).filter(([name]) => NOT_SENT.includes(name)))
  }
}

/** What the cloud lacks, by its paths. */
function findMissing(copy: unknown, now: unknown, place: string[]): [path: string, value: unknown][] {
  if (now === undefined || now === null) return [[place.join('/'), copy]]
  if (!isTree(copy) || !isTree(now)) return []
  // An entry may have the name "constructor".
  const present = new Map(Object.entries(now))
  return Object.entries(copy).flatMap(([name, value]) => findMissing(value, present.get(name), [...place, name]))
}

/** Checks the whole copy before anything is written. Returns the ids of its learners. */
async function checkCopy(file: string, parts: string[]): Promise<string[]> {
  const { rules } = JSON.parse(readFileSync(rulesFile, 'utf8'))
  const learners: string[][] = []
  const unseen = new Set(parts)
  let isDatabase = false
  for await (const copy of readCopy(file)) {
    const [part] = Object.keys(copy)
    // Other files lie beside the copy. That of the accounts has "users", too, as a list.
    isDatabase ||= Object.hasOwn(rules, part) && isTree(copy[part])
    unseen.delete(part)
    learners.push(Object.keys(copy.users ?? {}))
  }
  if (!isDatabase) throw new Error(`${file} is no copy of the database.`)
  if (unseen.size > 0) throw new Error(`The copy has no part ${[...unseen].join(' or ')}.`)
  return learners.flat()
}

/** Restores what a database lacks from a backup, or from these parts of it. Deleted accounts stay deleted. */
export async function putBack(owner: Owner, file: string, parts: string[], report: (done: string) => void) {
  const learners = await checkCopy(file, parts)
  const accounts = await owner.readAccounts()
  // The database may have lost its own notes of them.
  const gone = learners.filter((id) => !accounts.has(id))
  const noted = Object.keys((await owner.readDatabase('deletedUsers')) ?? {})
  report(
    `${gone.length} of the copy's ${learners.length} learners have no account any more: nothing of theirs comes back`,
  )

  for await (const copy of readCopy(file, new Set([...gone, ...noted]))) {
    const [part] = Object.keys(copy)
    if (parts.length > 0 && !parts.includes(part)) continue
    const [place, entries] = entriesOf(copy, levelOf(part))
    const names = Object.keys(entries).sort(compareKeys)
    if (names.length === 0) continue
    const range = { first: names[0], last: names[names.length - 1] }
    // Where the names are numbers, a list may come.
    const now = { ...((await owner.readDatabase(place.join('/'), range)) as Tree) }
    if (place[0] === 'users') keepRecords(entries, now)
    // Devices may know higher numbers, and would miss the next changes.
    if (part === 'SyncVersions')
      for (const name of names) if (name in NUMBERED) entries[name] = Number(entries[name]) + 100
    const values = findMissing(entries, now, place)
    if (values.length > 0) await owner.writeDatabase(Object.fromEntries(values))
    report(`${part}: ${values.length} put back`)
  }
}

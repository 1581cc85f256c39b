import { createReadStream } from 'node:fs'
import { compareKeys } from '../local-cloud/database/Tree'
import type { Owner } from './Owner'
import { NUMBERED } from './raiseNumbers'

type Tree = Record<string, unknown>

/** So many characters go into the cloud at once, or a single entry that has more. */
const AT_ONCE = 5_000_000
/** What a device doesn't send again when the cloud has lost a learner's record; of phones, each sends its own token. */
const NOT_SENT = ['clubs', 'challengeLeague', 'challenges', 'notificationTokens']

/** How many names lead to entries: that of a part of the database, in one case also a challenge's and the month. */
const levelOf = (part = '') => (part.includes('challengeLeagues') ? 3 : 1)

/**
 * A saved database can be more than a program holds. So it comes in pieces: each is JSON like the whole one, but has
 * entries of one place alone, as many as go at once.
 */
async function* piecesOf(file: string): AsyncGenerator<string> {
  /** What leads to where the text is: `{`, then `"users":{` … */
  const opened: string[] = []
  let [text, at, start, isQuoted, isEscaped] = ['', 0, 0, false, false]
  for await (const chunk of createReadStream(file, { encoding: 'utf8', highWaterMark: 1_000_000 })) {
    text += chunk
    for (; at < text.length; at++) {
      const sign = text[at]
      if (isEscaped || sign === '\\') isEscaped = !isEscaped
      else if (sign === '"') isQuoted = !isQuoted
      if (isQuoted || !'{}[],'.includes(sign)) continue
      if (sign === '{' || sign === '[') opened.push(text.slice(start, at + 1))
      else if (sign !== ',') opened.pop()
      else if (opened.length <= levelOf(opened[1]) + (at > AT_ONCE ? 1 : 0) && opened.at(-1)?.endsWith('{')) {
        yield text.slice(0, at) + '}'.repeat(opened.length)
        const way = opened.join('')
        text = way + text.slice(at + 1)
        at = way.length - 1
      }
      start = at + 1
    }
  }
  yield text
}

/** A list means something only as a whole. */
const isTree = (value: unknown): value is Tree => typeof value === 'object' && value !== null && !Array.isArray(value)

/** Where a piece has its entries, and these. */
function entriesOf(tree: Tree, place: string[] = []): [place: string[], entries: Tree] {
  const [name] = Object.keys(tree)
  const inner = tree[name]
  const leadsOn = isTree(inner) && place.length < levelOf(place[0] ?? name)
  return leadsOn ? entriesOf(inner, [...place, name]) : [place, tree]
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
function missing(copy: unknown, now: unknown, place: string[]): [path: string, value: unknown][] {
  if (now === undefined || now === null) return [[place.join('/'), copy]]
  if (!isTree(copy) || !isTree(now)) return []
  return Object.entries(copy).flatMap(([name, value]) => missing(value, now[name], [...place, name]))
}

/** Gives a database what it lacks of a saved copy, or of these parts. Whoever has deleted their account stays deleted. */
export async function putBack(owner: Owner, file: string, parts: string[], report: (done: string) => void) {
  const deleted = (await owner.readDatabase('deletedUsers')) ?? {}
  const read = (piece: string): Tree => {
    try {
      if (/^\s*{\s*"/.test(piece))
        return JSON.parse(piece, (name, value) => (Object.hasOwn(deleted, name) ? undefined : value))
    } catch {}
    throw new Error(`${file} is no unpacked copy, or breaks off.`)
  }
  const unseen = new Set(parts)
  for await (const piece of piecesOf(file)) {
    const copy = read(piece)
    const [part] = Object.keys(copy)
    unseen.delete(part)
    if (parts.length > 0 && !parts.includes(part)) continue
    const [place, entries] = entriesOf(copy)
    const names = Object.keys(entries).sort(compareKeys)
    if (names.length === 0) continue
    const range = { first: names[0], last: names[names.length - 1] }
    // Where the names are numbers, a list may come.
    const now = { ...((await owner.readDatabase(place.join('/'), range)) as Tree) }
    if (part === 'users') keepRecords(entries, now)
    // Devices may know higher numbers, and would miss the next changes.
    if (part === 'SyncVersions')
      for (const name of names) if (name in NUMBERED) entries[name] = Number(entries[name]) + 100
    const values = missing(entries, now, place)
    if (values.length > 0) await owner.writeDatabase(Object.fromEntries(values))
    report(`${part}: ${values.length} put back`)
  }
  if (unseen.size > 0) throw new Error(`The copy has no part ${[...unseen].join(' or ')}.`)
}

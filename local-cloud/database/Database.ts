import { Journal } from '../Journal'
import type { Query } from './Query'
import { fromJson, getAt, parsePath, setAt, type Tree, toJson } from './Tree'
import { Turns } from './Turns'

export type Path = readonly string[]

export interface Change {
  path: Path
  value: Tree
}

export interface Proposal {
  before: Tree
  after: Tree
  changes: Change[]
  now: number
}

/** A client's write: server values are still to be filled in. */
export type Write = [path: string, json: unknown]

export interface Listener {
  path: Path
  query?: Query
  /** What the client holds of a query's result. */
  window?: ReadonlyMap<string, Tree>
  onOverwrite(path: Path, value: Tree): void
  onMerge(path: Path, children: Record<string, unknown>): void
}

interface Entry {
  /** Values written. */
  w?: Write[]
  /** A write for the moment when its session ends. */
  o?: [session: string, ...Write]
  /** Cancels those of a session, at the path and below it. */
  oc?: [session: string, path: string]
  /** A session that has ended. */
  end?: string
}

function startsWith(path: Path, start: Path): boolean {
  return start.every((key, level) => path[level] === key)
}

/** The realtime database: one tree, its listeners, and what is to be written when a client disconnects. */
export class Database {
  readonly turns = new Turns()
  private root: Tree = null
  private readonly listeners = new Set<Listener>()
  /** Called after each write with what it has changed. */
  onWrite?: (before: Tree, changes: readonly Change[]) => void
  /** By session: what the SDK calls `onDisconnect`. */
  private readonly disconnectWrites = new Map<string, Write[]>()
  private aheadMs = 0
  private readonly journal: Journal<Entry>

  constructor(dataFolder: string) {
    this.journal = new Journal<Entry>(dataFolder, 'database', {
      load: (snapshot) => {
        const { root, lastWishes } = snapshot as { root: unknown; lastWishes: [string, Write[]][] }
        this.root = fromJson(root, 0)
        for (const [session, writes] of lastWishes) this.disconnectWrites.set(session, writes)
      },
      replay: (entry) => this.apply(entry),
      snapshot: () => ({ root: toJson(this.root), lastWishes: [...this.disconnectWrites] }),
    })
    // Every connection ended with the last run.
    for (const session of [...this.disconnectWrites.keys()]) this.endSession(session)
  }

  /** The time of the server, to which tests can add. */
  now(): number {
    return Date.now() + this.aheadMs
  }

  advanceClock(ms: number): void {
    this.aheadMs += ms
  }

  isNew(): boolean {
    return this.journal.isNew()
  }

  read(path: Path = []): Tree {
    return getAt(this.root, path)
  }

  /** Returns what these writes would change, with server values filled in. Nothing is written yet. */
  propose(writes: Write[]): Proposal {
    const now = this.now()
    const changes = writes.map(([text, json]) => {
      const path = parsePath(text)
      return { path, value: fromJson(json, now, this.read(path), path.length) }
    })
    const after = changes.reduce((root, { path, value }) => setAt(root, path, value), this.root)
    return { before: this.root, after, changes, now }
  }

  /** Writes a proposal that was made in the same step. */
  commit({ before, after, changes }: Proposal, endingSession?: string): void {
    const entry: Entry = { w: changes.map(({ path, value }) => [path.join('/'), toJson(value)]) }
    if (endingSession) entry.end = endingSession
    this.journal.append(entry)
    if (endingSession) this.disconnectWrites.delete(endingSession)
    this.root = after
    this.journal.settle()
    for (const listener of this.listeners) this.notify(listener, before, changes)
    this.onWrite?.(before, changes)
  }

  listen(listener: Listener): void {
    listener.window = listener.query?.select(this.read(listener.path))
    this.listeners.add(listener)
  }

  unlisten(listener: Listener): void {
    this.listeners.delete(listener)
  }

  setDisconnectWrite(session: string, path: string, json: unknown): void {
    this.propose([[path, json]])
    this.journal.record({ o: [session, path, json] })
  }

  cancelDisconnectWrites(session: string, path: string): void {
    parsePath(path)
    if (this.disconnectWrites.has(session)) this.journal.record({ oc: [session, path] })
  }

  /** Carries out the writes that the session has set for its end, as far as they are still allowed. */
  endSession(session: string, isAllowed: (proposal: Proposal) => boolean = () => true): void {
    const writes = this.disconnectWrites.get(session)?.filter((write) => isAllowed(this.propose([write])))
    if (writes) this.commit(this.propose(writes), session)
  }

  close(): void {
    this.journal.close()
  }

  private apply({ w, o, oc, end }: Entry): void {
    for (const [path, json] of w ?? []) this.root = setAt(this.root, parsePath(path), fromJson(json, 0))
    const replaced = o ?? oc
    if (replaced) {
      const [session, path, json] = replaced
      const above = parsePath(path)
      const others = (this.disconnectWrites.get(session) ?? []).filter(
        ([other]) => !startsWith(parsePath(other), above),
      )
      if (o) others.push([path, json])
      this.disconnectWrites.set(session, others)
    }
    if (end) this.disconnectWrites.delete(end)
  }

  private notify(listener: Listener, before: Tree, changes: Change[]): void {
    const { path, query, window } = listener
    const value = this.read(path)
    if (value === getAt(before, path)) return
    if (query && window) {
      const selected = query.select(value)
      const children: Record<string, unknown> = Object.create(null)
      for (const key of window.keys()) if (!selected.has(key)) children[key] = null
      for (const [key, child] of selected) if (child !== window.get(key)) children[key] = toJson(child)
      listener.window = selected
      if (Object.keys(children).length > 0) listener.onMerge(path, children)
      return
    }
    const inside = changes.filter((change) => change.path.length > path.length && startsWith(change.path, path))
    const replaced = changes.some((change) => startsWith(path, change.path))
    if (replaced) listener.onOverwrite(path, value)
    else if (inside.length === 1) listener.onOverwrite(inside[0].path, inside[0].value)
    else {
      const children: Record<string, unknown> = Object.create(null)
      for (const change of inside) children[change.path.slice(path.length).join('/')] = toJson(change.value)
      listener.onMerge(path, children)
    }
  }
}

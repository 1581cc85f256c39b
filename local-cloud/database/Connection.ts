import { randomUUID } from 'node:crypto'
import type { RawData, WebSocket } from 'ws'
import type { Accounts, Claims } from '../accounts/Accounts'
import type { Rules } from '../rules/Rules'
import type { Database, Listener, Path, Proposal, Write } from './Database'
import { Query } from './Query'
import { hashOf, parsePath, RequestError, toJson } from './Tree'

const MAX_MESSAGE_LENGTH = 64 * 1024 * 1024
/** Cut between characters: the halves of one would be lost. */
const FRAME = /.{1,16384}/gsu

interface Body {
  /** path, data, hash, query, tag, credential: the SDK's short names */
  p?: unknown
  d?: unknown
  h?: unknown
  q?: unknown
  t?: unknown
  cred?: unknown
}

type Answer = { s: string; d: unknown }

/** One client of the realtime database: reads its requests from a WebSocket and carries them out in order. */
export class Connection {
  private readonly session = randomUUID()
  private readonly listeners = new Map<string, { listener: Listener; q: unknown }>()
  private frames: string[] = []
  private missingFrames = 0
  private receivedLength = 0
  private signedIn: Claims | null = null
  /** The user who set the `onDisconnect` writes. */
  private disconnectWriter: Claims | null = null

  constructor(
    private readonly socket: WebSocket,
    private readonly database: Database,
    private readonly accounts: Accounts,
    private readonly rules: Rules,
    host: string,
  ) {
    socket.on('message', (data) => this.receive(data))
    socket.on('close', () => this.end())
    socket.on('error', () => socket.terminate())
    this.send('c', { t: 'h', d: { ts: database.now(), v: '5', h: host, s: this.session } })
  }

  /** Null once the token that came with the sign-in has expired. */
  private get claims(): Claims | null {
    return this.signedIn && this.accounts.isCurrent(this.signedIn) ? this.signedIn : null
  }

  private send(type: 'c' | 'd', data: unknown): void {
    if (this.socket.readyState !== this.socket.OPEN) return
    const frames = JSON.stringify({ t: type, d: data }).match(FRAME) ?? []
    if (frames.length > 1) this.socket.send(`${frames.length}`)
    for (const frame of frames) this.socket.send(frame)
  }

  private end(): void {
    for (const { listener } of this.listeners.values()) this.database.unlisten(listener)
    this.listeners.clear()
    this.database.turns.leave(this)
    try {
      this.database.endSession(this.session, (proposal) => this.rules.mayWrite(this.disconnectWriter, proposal))
    } catch (error) {
      // The next start makes up for it.
      console.error('The last writes of a client failed:', error)
    }
  }

  /** Joins the pieces of long messages, which come after their count, as in `send`. A lone "0" is a keep-alive. */
  private receive(data: RawData): void {
    const text = data.toString()
    if (this.missingFrames === 0 && /^\d{1,6}$/.test(text)) {
      this.missingFrames = Number(text)
      return
    }
    this.frames.push(text)
    this.missingFrames = Math.max(0, this.missingFrames - 1)
    this.receivedLength += text.length
    if (this.receivedLength > MAX_MESSAGE_LENGTH) {
      this.socket.close(1009)
      return
    }
    if (this.missingFrames > 0) return
    const message = this.frames.join('')
    this.frames = []
    this.receivedLength = 0
    try {
      this.handle(JSON.parse(message))
    } catch {
      this.socket.close(1008)
    }
  }

  private handle(message: { t?: unknown; d?: { t?: unknown; r?: unknown; a?: unknown; b?: Body } }): void {
    if (message.t === 'c') {
      if (message.d?.t === 'p') this.send('c', { t: 'o', d: {} })
      return
    }
    const { r, a, b } = message.d ?? {}
    const answer = this.answer(String(a), b ?? {})
    const reply = () => this.send('d', { r, b: answer })
    const { turns } = this.database
    if (answer.s === 'datastale') turns.wait(String(b?.p), this, reply)
    else {
      reply()
      if (a === 'p' && b?.h !== undefined) turns.finish(String(b.p), this)
    }
  }

  private answer(action: string, body: Body): Answer {
    try {
      return { s: 'ok', d: this.perform(action, body) ?? {} }
    } catch (error) {
      if (error instanceof RequestError) return { s: error.code, d: error.message }
      console.error(`Database request "${action}" failed:`, error)
      return { s: 'internal_error', d: 'The database could not do this' }
    }
  }

  private perform(action: string, body: Body): unknown {
    switch (action) {
      case 's':
        return undefined
      case 'auth':
        this.signedIn = this.accounts.verify(body.cred)
        this.endForbiddenListeners()
        return { auth: this.signedIn }
      case 'unauth':
        this.signedIn = null
        return this.endForbiddenListeners()
      case 'q':
        return this.listen(body)
      case 'n':
        return this.unlisten(body)
      case 'g':
        return this.get(body)
      case 'p':
        return this.write([[String(body.p), body.d]], body)
      case 'm':
        return this.write(childrenOf(body), body)
      case 'o':
        return this.setDisconnectWrites([[String(body.p), body.d]])
      case 'om':
        return this.setDisconnectWrites(childrenOf(body))
      case 'oc':
        return this.database.cancelDisconnectWrites(this.session, String(body.p))
      default:
        throw new RequestError('invalid_request', `Unknown action: ${action.slice(0, 20)}`)
    }
  }

  private write(writes: Write[], { p, h }: Body): void {
    if (typeof h === 'string' && h !== hashOf(this.database.read(parsePath(p)))) {
      throw new RequestError('datastale', 'The value has changed')
    }
    this.database.commit(this.permitted(writes))
  }

  private setDisconnectWrites(writes: Write[]): void {
    this.permitted(writes)
    this.disconnectWriter = this.claims
    for (const [path, json] of writes) this.database.setDisconnectWrite(this.session, path, json)
  }

  private permitted(writes: Write[]): Proposal {
    const proposal = this.database.propose(writes)
    if (!this.rules.mayWrite(this.claims, proposal)) throw new RequestError('permission_denied', 'Permission denied')
    return proposal
  }

  private checkRead(path: Path): void {
    if (!this.rules.mayRead(this.claims, path, this.database.read())) {
      throw new RequestError('permission_denied', 'Permission denied')
    }
  }

  private get({ p, q }: Body): unknown {
    const path = parsePath(p)
    this.checkRead(path)
    if (!isFiltered(q)) return toJson(this.database.read(path))
    const query = new Query(q)
    if (!this.rules.isIndexed(path, query.index)) {
      const place = path.join('/')
      throw new RequestError('failed', `Index not defined, add ".indexOn": "${query.index}", for path "/${place}"`)
    }
    return this.select(path, query)
  }

  private select(path: Path, query: Query): unknown {
    const children: Record<string, unknown> = Object.create(null)
    for (const [key, child] of query.select(this.database.read(path))) children[key] = toJson(child)
    return children
  }

  private listen({ p, q, t, h }: Body): unknown {
    const path = parsePath(p)
    this.checkRead(path)
    const update = (a: 'd' | 'm', at: Path, d: unknown) =>
      this.send('d', { a, b: { p: at.join('/'), d, ...(t === undefined ? {} : { t }) } })
    const query = t === undefined ? undefined : new Query(q)
    const listener: Listener = {
      path,
      query,
      onOverwrite: (at, value) => update('d', at, toJson(value)),
      onMerge: (at, children) => update('m', at, children),
    }
    this.unlisten({ p, t })
    this.listeners.set(keyOf({ p, t }), { listener, q })
    this.database.listen(listener)
    const value = this.database.read(path)
    if (query) update('d', path, this.select(path, query))
    else if (h !== hashOf(value)) update('d', path, toJson(value))
    return query && !this.rules.isIndexed(path, query.index) ? { w: ['no_index'] } : undefined
  }

  private unlisten(body: Body): void {
    const key = keyOf(body)
    const found = this.listeners.get(key)
    if (found) this.database.unlisten(found.listener)
    this.listeners.delete(key)
  }

  /** Ends the listeners that only the former user was allowed. */
  private endForbiddenListeners(): void {
    for (const [key, { listener, q }] of this.listeners) {
      const { path } = listener
      if (this.rules.mayRead(this.claims, path, this.database.read())) continue
      this.database.unlisten(listener)
      this.listeners.delete(key)
      this.send('d', { a: 'c', b: { p: path.join('/'), ...(listener.query && { q: [q] }) } })
    }
  }
}

function isFiltered(query: unknown): boolean {
  return typeof query === 'object' && query !== null && Object.keys(query).length > 0
}

function keyOf({ p, t }: Body): string {
  return `${parsePath(p).join('/')} ${t ?? ''}`
}

function childrenOf({ p, d }: Body): Write[] {
  if (typeof d !== 'object' || d === null) throw new RequestError('invalid_data', 'An update names its children')
  return Object.entries(d).map(([key, json]) => [`${p}/${key}`, json])
}

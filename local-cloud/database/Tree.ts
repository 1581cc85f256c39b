import { createHash } from 'node:crypto'

export type Leaf = string | number | boolean
/** What a path holds: a single value, children, or nothing. Trees are never changed, only replaced. */
export type Tree = Leaf | Branch | null

const MAX_DEPTH = 32
const MAX_KEY_BYTES = 768
// biome-ignore lint/suspicious/noControlCharactersInRegex: exactly these are refused in keys
const FORBIDDEN_IN_KEYS = /[.#$/[\]\u0000-\u001f\u007f]/

/** A request that can't be carried out as it stands; `code` is what the client is told. */
export class RequestError extends Error {
  constructor(
    readonly code: string,
    message: string,
  ) {
    super(message)
  }
}

export class Branch {
  private keys?: string[]
  private digest?: string

  constructor(readonly children: ReadonlyMap<string, Leaf | Branch>) {}

  /** The children's names in the database's order: whole numbers first, then text. */
  sortedKeys(): string[] {
    this.keys ??= [...this.children.keys()].sort(compareKeys)
    return this.keys
  }

  hash(): string {
    this.digest ??= sha1(
      this.sortedKeys()
        .map((key) => `:${key}:${hashOf(this.children.get(key) ?? null)}`)
        .join(''),
    )
    return this.digest
  }
}

function sha1(text: string): string {
  return createHash('sha1').update(text, 'utf8').digest('base64')
}

/** The hash by which the SDK recognises that a transaction still starts from the current value. */
export function hashOf(tree: Tree): string {
  if (tree === null) return ''
  if (tree instanceof Branch) return tree.hash()
  if (typeof tree !== 'number') return sha1(`${typeof tree}:${tree}`)
  const bytes = Buffer.alloc(8)
  bytes.writeDoubleBE(tree)
  return sha1(`number:${bytes.toString('hex')}`)
}

function asWholeNumber(key: string): number | null {
  if (!/^-?0*\d{1,10}$/.test(key)) return null
  const number = Number(key)
  return number >= -2147483648 && number <= 2147483647 ? number : null
}

export function compareKeys(a: string, b: string): number {
  if (a === b) return 0
  const first = asWholeNumber(a)
  const second = asWholeNumber(b)
  if (first !== null && second !== null) return first - second || a.length - b.length
  if (first !== null) return -1
  if (second !== null) return 1
  return a < b ? -1 : 1
}

const TYPE_ORDER = ['boolean', 'number', 'string', 'object']

/** The order of values in queries: nothing, false, true, numbers, texts, records. */
export function compareValues(a: Tree, b: Tree): number {
  if (a === null || b === null) return Number(a !== null) - Number(b !== null)
  const byType = TYPE_ORDER.indexOf(typeof a) - TYPE_ORDER.indexOf(typeof b)
  if (byType !== 0 || a instanceof Branch || a === b) return byType
  return a < b ? -1 : 1
}

/** Splits a path and refuses what could not be stored, so that no key ever addresses something else. */
export function parsePath(path: unknown): string[] {
  if (typeof path !== 'string') throw new RequestError('invalid_path', 'A path is a text')
  const segments = path.split('/').filter((segment) => segment !== '')
  for (const segment of segments) checkKey(segment)
  if (segments.length > MAX_DEPTH) throw new RequestError('invalid_path', `More than ${MAX_DEPTH} levels`)
  return segments
}

function checkKey(key: string): void {
  if (key === '' || FORBIDDEN_IN_KEYS.test(key) || Buffer.byteLength(key) > MAX_KEY_BYTES) {
    throw new RequestError('invalid_key', `Not a key: ${JSON.stringify(key.slice(0, 60))}`)
  }
}

export function getAt(tree: Tree, path: readonly string[]): Tree {
  let current = tree
  for (const key of path) {
    if (!(current instanceof Branch)) return null
    current = current.children.get(key) ?? null
  }
  return current
}

export function setAt(tree: Tree, path: readonly string[], value: Tree, level = 0): Tree {
  if (level === path.length) return value
  const key = path[level]
  const old = tree instanceof Branch ? tree.children : undefined
  const child = setAt(old?.get(key) ?? null, path, value, level + 1)
  // Removing what isn't there leaves a single value in place.
  if (child === null && !old?.has(key)) return tree
  const children = new Map(old)
  if (child === null) children.delete(key)
  else children.set(key, child)
  return children.size === 0 ? null : new Branch(children)
}

/**
 * Reads a value as it comes from outside. Server values (`{".sv": …}`) are resolved against what stands there now.
 */
export function fromJson(json: unknown, now: number, current: Tree = null, depth = 0): Tree {
  if (json === null) return null
  if (typeof json === 'string' || typeof json === 'boolean') return json
  if (typeof json === 'number' && Number.isFinite(json)) return json
  if (typeof json !== 'object') throw new RequestError('invalid_data', `Not a value: ${typeof json}`)
  if (depth > MAX_DEPTH) throw new RequestError('invalid_data', `More than ${MAX_DEPTH} levels`)
  if ('.sv' in json) return serverValue(json['.sv'], now, current)
  const children = new Map<string, Leaf | Branch>()
  for (const [key, value] of Object.entries(json)) {
    checkKey(key)
    const child = fromJson(
      value,
      now,
      current instanceof Branch ? (current.children.get(key) ?? null) : null,
      depth + 1,
    )
    if (child !== null) children.set(key, child)
  }
  return children.size === 0 ? null : new Branch(children)
}

function serverValue(value: unknown, now: number, current: Tree): Leaf {
  if (value === 'timestamp') return now
  if (typeof value === 'object' && value !== null && 'increment' in value && typeof value.increment === 'number') {
    return (typeof current === 'number' ? current : 0) + value.increment
  }
  throw new RequestError('invalid_data', 'Unknown server value')
}

export function toJson(tree: Tree): unknown {
  if (!(tree instanceof Branch)) return tree
  // Without a prototype "__proto__" is a key like any other.
  const json: Record<string, unknown> = Object.create(null)
  for (const [key, child] of tree.children) json[key] = toJson(child)
  return json
}

import { Branch, compareKeys, compareValues, fromJson, getAt, parsePath, RequestError, type Tree } from './Tree'

/** A query as the SDK sends it: start, end, limit, side of the limit and index. */
interface WireQuery {
  sp?: unknown
  sn?: string
  sin?: boolean
  ep?: unknown
  en?: string
  ein?: boolean
  l?: number
  vf?: 'l' | 'r'
  i?: string
}

interface Bound {
  value: Tree
  key?: string
  inclusive: boolean
}

/** Chooses children of a place by order, bounds and limit. */
export class Query {
  readonly index: string
  private readonly indexPath: readonly string[]
  private readonly start?: Bound
  private readonly end?: Bound
  private readonly limit: number
  private readonly fromEnd: boolean

  constructor(json: unknown) {
    if (typeof json !== 'object' || json === null) throw new RequestError('invalid_query', 'Not a query')
    const wire: WireQuery = json
    const bound = (value: unknown, key: unknown, inclusive: unknown): Bound => {
      if (key !== undefined && typeof key !== 'string') throw new RequestError('invalid_query', 'A key is a text')
      if (this.index === '.key' && typeof value !== 'string') throw new RequestError('invalid_query', 'A key is a text')
      return { value: fromJson(value, 0), key, inclusive: inclusive !== false }
    }
    this.index = typeof wire.i === 'string' ? wire.i : '.priority'
    this.indexPath = this.index.startsWith('.') ? [] : parsePath(this.index)
    if (wire.sp !== undefined) this.start = bound(wire.sp, wire.sn, wire.sin)
    if (wire.ep !== undefined) this.end = bound(wire.ep, wire.en, wire.ein)
    this.limit = typeof wire.l === 'number' && wire.l > 0 ? wire.l : Number.POSITIVE_INFINITY
    this.fromEnd = wire.vf === 'r'
  }

  select(place: Tree): ReadonlyMap<string, Tree> {
    if (!(place instanceof Branch)) return new Map()
    const inside: { key: string; value: Tree; child: Tree }[] = []
    for (const key of place.sortedKeys()) {
      const child = place.children.get(key) ?? null
      const value = this.valueOf(key, child)
      if (this.start && !this.isAfter(key, value, this.start)) continue
      if (this.end && !this.isBefore(key, value, this.end)) continue
      inside.push({ key, value, child })
    }
    if (this.index !== '.key' && this.index !== '.priority') {
      inside.sort((a, b) => compareValues(a.value, b.value) || compareKeys(a.key, b.key))
    }
    const chosen = this.fromEnd ? inside.slice(-this.limit) : inside.slice(0, this.limit)
    return new Map(chosen.map(({ key, child }) => [key, child]))
  }

  private valueOf(key: string, child: Tree): Tree {
    if (this.index === '.key') return key
    if (this.index === '.priority') return null
    return this.index === '.value' ? child : getAt(child, this.indexPath)
  }

  private compare(key: string, value: Tree, bound: Bound): number {
    const byValue = this.index === '.key' ? compareKeys(key, String(bound.value)) : compareValues(value, bound.value)
    if (byValue !== 0 || bound.key === undefined) return byValue
    // The SDK's marks for "before all keys" and "after all keys".
    if (bound.key === '[MIN_NAME]') return 1
    return bound.key === '[MAX_NAME]' ? -1 : compareKeys(key, bound.key)
  }

  private isAfter(key: string, value: Tree, bound: Bound): boolean {
    const order = this.compare(key, value, bound)
    return order > 0 || (order === 0 && bound.inclusive)
  }

  private isBefore(key: string, value: Tree, bound: Bound): boolean {
    const order = this.compare(key, value, bound)
    return order < 0 || (order === 0 && bound.inclusive)
  }
}

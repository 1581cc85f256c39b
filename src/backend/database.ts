/**
 * The realtime database in a few operations. They wait for the connection as long as it takes, and load the cloud's
 * library when they are first used.
 */
import type { DataSnapshot, OnDisconnect, Query as SdkQuery } from 'firebase/database'
import { PromiseHelper } from '#/basics/PromiseHelper'
import { TimeoutHelper } from '#/basics/TimeoutHelper'
import { noConnection } from '#/core/ErrorModel'
import { whenLineDies } from '#/platform/lineState'
import type { Path } from './path'

export type Snapshot = DataSnapshot

/**
 * A part of a list, in the order of its keys or of one of its entries' fields. Fields asked for here need an index in the
 * rules.
 */
export interface Selection {
  orderBy?: string
  from?: number | string
  to?: number | string
  first?: number
  last?: number
}

/** The cloud replaces it by its own time in milliseconds. */
export const serverTime = { '.sv': 'timestamp' } as const

/** The cloud adds it to the number that is there then, or to nothing. */
export const plus = (amount: number) => ({ '.sv': { increment: amount } }) as const

const root = '' as Path
const sdk = () => import('./sdk')

export async function target(path: Path, selection?: Selection): Promise<SdkQuery> {
  const { database, endAt, limitToFirst, limitToLast, orderByChild, query, ref, startAt } = await sdk()
  if (!selection) return ref(database, path)
  const { orderBy, from, to, first, last } = selection
  return query(
    ref(database, path),
    ...(orderBy === undefined ? [] : [orderByChild(orderBy)]),
    ...(from === undefined ? [] : [startAt(from)]),
    ...(to === undefined ? [] : [endAt(to)]),
    ...(first ? [limitToFirst(first)] : []),
    ...(last ? [limitToLast(last)] : []),
  )
}

/** What the database can hold: it refuses `undefined` and numbers that are none. */
function storable(value: unknown): unknown {
  if (value === undefined || (typeof value === 'number' && !Number.isFinite(value))) return null
  if (Array.isArray(value)) return value.map(storable)
  if (value === null || typeof value !== 'object') return value
  return Object.fromEntries(Object.entries(value).map(([key, part]) => [key, storable(part)]))
}

/** A map or a list: the database hands out one for the other when the keys are small whole numbers. */
export type Stored<Value> = Record<string, Value> | (Value | null)[]

/** The entries of a map or list, without the holes of a list. */
export const entriesOf = <Value>(stored: Stored<Value> | null | undefined): [string, Value][] =>
  Object.entries(stored ?? {}).filter((entry): entry is [string, Value] => entry[1] !== null)

export const itemsOf = <Value>(stored: Stored<Value> | null | undefined): Value[] =>
  entriesOf(stored).map(([, value]) => value)

/** The children in the asked order; `.val()` of the whole loses that order. */
export async function readSnapshot(path: Path, selection?: Selection): Promise<Snapshot> {
  const { get } = await sdk()
  return get(await target(path, selection))
}

export const read = async <Value>(path: Path, selection?: Selection): Promise<Value | null> =>
  (await readSnapshot(path, selection)).val()

/** Reads a map as one even if its keys are small numbers. */
export async function readMap<Value>(path: Path, selection?: Selection): Promise<Record<string, Value> | null> {
  const stored = await read<Stored<Value>>(path, selection)
  return stored && Object.fromEntries(entriesOf(stored))
}

/** Transactions that are still to be answered, with their places. */
const underWay = new Map<Promise<unknown>, string>()

const isWithin = (place: string, outer: string) => `${place}/`.startsWith(`${outer}/`)

/**
 * Sends a write once the transactions at its places have ended. The cloud's library gives up a transaction that a write
 * overtakes, and loses it when a second write follows: then no transaction succeeds there until the app starts again.
 */
async function afterTransactions(places: string[], send: () => Promise<void>): Promise<void> {
  const findEarlier = () =>
    [...underWay].flatMap(([transaction, at]) =>
      places.some((place) => isWithin(place, at) || isWithin(at, place)) ? [transaction] : [],
    )
  for (let earlier = findEarlier(); earlier.length > 0; earlier = findEarlier()) await Promise.allSettled(earlier)
  await send()
}

export async function write(path: Path, value: unknown): Promise<void> {
  const stored = storable(value)
  const { database, ref, set } = await sdk()
  await afterTransactions([path], () => set(ref(database, path), stored))
}

export const remove = (path: Path): Promise<void> => write(path, null)

/** Changes the named children and leaves the others; names may be paths, and null removes. */
export async function update(path: Path, changes: Record<string, unknown>): Promise<void> {
  const stored = storable(changes) as object
  const { database, ref, update } = await sdk()
  const places = Object.keys(changes).map((name) => (path ? `${path}/${name}` : name))
  await afterTransactions(places, () => update(ref(database, path || undefined), stored))
}

/** One change that lands whole or not at all, at as many places as the map names. */
export const updateEverywhere = (changes: Record<Path, unknown>): Promise<void> => update(root, changes)

/**
 * Changes a value that others may be changing, too. `change` often runs first with null although something is stored,
 * and again until it saw the present value: it returns null to leave nothing, and `undefined` only to give up.
 * `value` is what the run left that counted.
 */
export async function transact<Value>(
  path: Path,
  change: (present: Value | null) => unknown,
): Promise<{ committed: boolean; value: Value | null }> {
  const { database, ref, runTransaction } = await sdk()
  const transaction = runTransaction(
    ref(database, path),
    (present: Value | null) => {
      const next = change(present)
      return next === undefined ? undefined : storable(next)
    },
    // Listeners shall see only what was really stored.
    { applyLocally: false },
  )
  underWay.set(transaction, path)
  try {
    const { committed, snapshot } = await transaction
    return { committed, value: snapshot.val() }
  } finally {
    underWay.delete(transaction)
  }
}

/** Fails when the line breaks before the answer: the cloud's library forgets requests of this kind then. */
async function arm(path: Path, request: (place: OnDisconnect) => Promise<void>): Promise<void> {
  const { database, onDisconnect, onValue, ref } = await sdk()
  let off = () => {}
  const lost = new Promise<never>((_, reject) => {
    let wasConnected = false
    off = onValue(ref(database, '.info/connected'), (connected) => {
      if (wasConnected && !connected.val()) reject(noConnection())
      wasConnected = connected.val()
    })
  })
  try {
    await Promise.race([request(onDisconnect(ref(database, path))), lost])
  } finally {
    off()
  }
}

/** Arms a write that the cloud does by itself once this device is disconnected. */
export const writeOnDisconnect = (path: Path, value: unknown): Promise<void> => arm(path, (place) => place.set(value))

export const cancelOnDisconnect = (path: Path): Promise<void> => arm(path, (place) => place.cancel())

/** The cloud's time minus the device's, in milliseconds; waits for the first connection. */
export async function serverTimeOffset(): Promise<number> {
  const { database, onValue, ref } = await sdk()
  return new Promise((resolve) =>
    onValue(ref(database, '.info/serverTimeOffset'), (offset) => resolve(offset.val() ?? 0), { onlyOnce: true }),
  )
}

/** Calls with the cloud's time after each new connection. Returns the function that ends that. */
export function followCloudTime(onTime: (time: number) => void): () => void {
  let off = () => {}
  let isOver = false
  let wasConnected: boolean | undefined
  void sdk().then(({ database, onValue, ref }) => {
    if (isOver) return
    off = onValue(ref(database, '.info/connected'), (connected) => {
      const isNew = wasConnected === false && connected.val()
      wasConnected = connected.val()
      if (isNew) void serverTimeOffset().then((offset) => !isOver && onTime(Date.now() + offset))
    })
  })
  return () => {
    isOver = true
    off()
  }
}

/**
 * Takes a new connection: a phone may hold one that died long ago. Transactions under way would fail with the former,
 * so they get a second to end.
 */
export async function reconnect(): Promise<void> {
  const { database, goOffline, goOnline } = await sdk()
  await Promise.race([Promise.allSettled(underWay.keys()), TimeoutHelper.timeout(1000)])
  goOffline(database)
  goOnline(database)
}

/** Takes a connection now if there is none: by itself, the cloud's library tries ever less often. */
export async function connectNow(): Promise<void> {
  const { database, goOnline } = await sdk()
  goOnline(database)
}

/** In ms, for the answer to a tap: a line that breaks may be back at once. */
export const BRIEFLY = 3000

/**
 * For work that a learner waits for: it fails once there has been no connection for `patience` milliseconds, or when the
 * line is dead, which takes longer to find out.
 */
export async function whileConnected<Value>(work: Promise<Value>, patience = 15_000): Promise<Value> {
  const { database, onValue, ref } = await sdk()
  let timer: ReturnType<typeof setTimeout> | undefined
  let off = () => {}
  const lost = new Promise<never>((_, reject) => {
    const fail = () => reject(noConnection())
    const offLine = whenLineDies(fail)
    const offDatabase = onValue(ref(database, '.info/connected'), (connected) => {
      clearTimeout(timer)
      if (!connected.val()) timer = setTimeout(fail, patience)
    })
    off = () => {
      offLine()
      offDatabase()
    }
  })
  try {
    return await Promise.race([work, lost])
  } finally {
    off()
    clearTimeout(timer)
  }
}

/**
 * Resolves when there is a connection, and rejects when there is none after `patience` milliseconds: the cloud's library
 * needs two or three seconds after a start.
 */
export async function waitForConnection(patience = 3000): Promise<void> {
  const { database, onValue, ref } = await sdk()
  let off = () => {}
  const isThere = new Promise<void>((resolve) => {
    off = onValue(ref(database, '.info/connected'), (connected) => connected.val() && resolve())
  })
  try {
    await PromiseHelper.rejectAfterTimeout(isThere, patience)
  } catch {
    throw noConnection()
  } finally {
    off()
  }
}

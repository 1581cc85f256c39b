/** @jest-environment node */
import '../nodeFetch'
import { createUserWithEmailAndPassword, signInWithEmailAndPassword } from 'firebase/auth'
import {
  endAt,
  endBefore,
  equalTo,
  get,
  goOffline,
  increment,
  limitToFirst,
  limitToLast,
  onChildAdded,
  onChildRemoved,
  onDisconnect,
  onValue,
  orderByChild,
  orderByKey,
  type QueryConstraint,
  query,
  ref,
  runTransaction,
  serverTimestamp,
  set,
  startAfter,
  startAt,
  update,
} from 'firebase/database'
import { startTestCloud, type TestClient } from '../testClient'

let cloud: Awaited<ReturnType<typeof startTestCloud>>
let anna: TestClient
let ben: TestClient
/** Anna's second device. */
let tablet: TestClient
let own: string

const until = (condition: () => boolean) =>
  new Promise<void>((resolve) => {
    const timer = setInterval(() => {
      if (!condition()) return
      clearInterval(timer)
      resolve()
    }, 2)
  })

beforeAll(async () => {
  cloud = await startTestCloud()
  anna = cloud.connect()
  ben = cloud.connect()
  tablet = cloud.connect()
  const { user } = await createUserWithEmailAndPassword(anna.auth, 'a@example.com', 'secret')
  await createUserWithEmailAndPassword(ben.auth, 'b@example.com', 'secret')
  await signInWithEmailAndPassword(tablet.auth, 'a@example.com', 'secret')
  own = `users/${user.uid}/settings`
})

afterAll(() => cloud.close())

test('listeners hear of each write once, even if it changes several paths', async () => {
  const seen: unknown[] = []
  // The SDK sends it in pieces.
  const long = 'ö'.repeat(50_000)
  onValue(ref(tablet.database, own), (snapshot) => void seen.push(snapshot.val()))
  await set(ref(anna.database, own), { name: long, score: 1 })
  await update(ref(anna.database), { [`${own}/score`]: increment(4), [`${own}/name`]: null, [`${own}/character/a`]: 7 })
  await until(() => seen.length === 3)
  expect(seen).toEqual([null, { name: long, score: 1 }, { score: 5, character: { a: 7 } }])
})

describe('queries', () => {
  const list = 'challengeLeagues/challenge/2030_01/info'
  const entries = {
    c: { score: 2 },
    a: { score: 3 },
    10: { score: 'x' },
    2: { score: 2 },
    e: { x: 1 },
    d: { score: true },
  }
  const cases: [string, QueryConstraint[], string[]][] = [
    ['sort by child: nothing, booleans, numbers, strings', [orderByChild('score')], ['e', 'd', '2', 'c', 'a', '10']],
    ['find equal values', [orderByChild('score'), equalTo(2)], ['2', 'c']],
    ['find a range', [orderByChild('score'), startAt(2), endAt(3)], ['2', 'c', 'a']],
    ['find a range without its ends', [orderByChild('score'), startAfter(2), endBefore('x')], ['a']],
    ['return the last entries', [orderByChild('score'), limitToLast(2)], ['a', '10']],
    ['return the first entries from a value on', [orderByChild('score'), startAt(2), limitToFirst(1)], ['2']],
    ['sort by key: whole numbers, then strings', [orderByKey(), startAt('10'), limitToFirst(3)], ['10', 'a', 'c']],
    ['sort by key if no order is given', [limitToLast(1)], ['e']],
  ]

  test.each(cases)('%s', async (_, constraints, expected) => {
    cloud.database.write(list, entries)
    const keys: (string | null)[] = []
    const found = await get(query(ref(ben.database, list), ...constraints))
    found.forEach((child) => void keys.push(child.key))
    expect(keys).toEqual(expected)
  })

  test('fill up a limited list when one of its entries is removed', async () => {
    cloud.database.write(list, { a: { score: 1 }, b: { score: 2 }, c: { score: 3 }, d: { score: 4 } })
    const best = query(ref(ben.database, list), orderByChild('score'), limitToLast(2))
    const events: string[] = []
    onChildAdded(best, ({ key }) => void events.push(`+${key}`))
    onChildRemoved(best, ({ key }) => void events.push(`-${key}`))
    await until(() => events.length === 2)
    cloud.database.write(`${list}/d`, null)
    cloud.database.write(`${list}/a/score`, 9)
    await until(() => events.length === 6)
    expect(events).toEqual(['+c', '+d', '-d', '+b', '-b', '+a'])
  })
})

test('of a hundred transactions on one counter, from fifty devices, none is lost', async () => {
  const devices = Array.from({ length: 50 }, () => cloud.connect())
  await Promise.all(devices.map(({ auth }) => signInWithEmailAndPassword(auth, 'a@example.com', 'secret')))
  const results = await Promise.all(
    [...devices, ...devices].map(({ database }) =>
      runTransaction(ref(database, `${own}/counter`), (count) => (count ?? 0) + 1),
    ),
  )
  expect(results.every(({ committed }) => committed)).toBe(true)
  expect(cloud.database.read(`${own}/counter`)).toBe(100)
})

test('onDisconnect writes are done when the connection ends, with the server’s time', async () => {
  const { auth, database } = cloud.connect()
  const { user } = await createUserWithEmailAndPassword(auth, 'leaving@example.com', 'secret')
  const online = `users/${user.uid}/user`
  await set(ref(database, online), { Online: 2, Name: 'Zoë' })
  await onDisconnect(ref(database, online)).update({ Online: 0, LastOnline: serverTimestamp(), Name: 'kept' })
  await onDisconnect(ref(database, `${online}/Name`)).cancel()
  const before = Date.now()
  goOffline(database)
  await until(() => (cloud.database.read(online) as { Online: number }).Online === 0)
  const left = cloud.database.read(online) as { LastOnline: number }
  expect(left).toEqual({ Online: 0, LastOnline: expect.any(Number), Name: 'Zoë' })
  expect(left.LastOnline).toBeGreaterThanOrEqual(before)
})

/** @jest-environment node */
import './nodeFetch'
import { createUserWithEmailAndPassword } from 'firebase/auth'
import { get, ref, runTransaction, set } from 'firebase/database'
import { startTestCloud } from './testClient'

let cloud: Awaited<ReturnType<typeof startTestCloud>>

beforeAll(async () => {
  cloud = await startTestCloud()
})

afterAll(() => cloud.close())

it('works', async () => {
  const a = cloud.connect()
  const b = cloud.connect()
  await createUserWithEmailAndPassword(a.auth, 'a@b.de', 'secret1')
  await set(ref(a.database, 'x/y'), 1)
  expect((await get(ref(b.database, 'x'))).val()).toEqual({ y: 1 })
  await Promise.all(
    Array.from({ length: 100 }, (_, i) => runTransaction(ref((i % 2 ? a : b).database, 'n'), (n) => (n ?? 0) + 1)),
  )
  expect((await get(ref(b.database, 'n'))).val()).toEqual(100)
})

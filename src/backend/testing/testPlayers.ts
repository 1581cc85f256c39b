import { AsyncLocalStorage } from 'node:async_hooks'
import type { UserModel } from '#/core/records/UserModel'
import type { TestClient } from '../../../local-cloud/testClient'
import { silentLogger, testCloud } from './testCloud'

/** Users who are online at the same time, each with a device and a connection of their own. */
export function testPlayers() {
  const cloud = testCloud()
  const device = new AsyncLocalStorage<TestClient>()
  const devices: TestClient[] = []

  // What a player starts goes through that player's connection, up to its last step.
  jest.doMock('../sdk', () => {
    const sdk = jest.requireActual('../sdk')
    return Object.create(sdk, {
      auth: { get: () => device.getStore()?.auth ?? sdk.auth },
      database: { get: () => device.getStore()?.database ?? sdk.database },
    })
  })
  // A device that stops listening must not end what the others listen to.
  type Listeners = typeof import('../listeners')
  const listenersOf = new Map<TestClient | undefined, Listeners>()
  const listeners = (): Listeners => {
    const client = device.getStore()
    jest.isolateModules(() => {
      if (!listenersOf.has(client)) listenersOf.set(client, jest.requireActual('../listeners'))
    })
    return listenersOf.get(client) as Listeners
  }
  jest.doMock(
    '../listeners',
    (): Listeners => ({
      listen: (...values) => listeners().listen(...values),
      stopListening: (...values) => listeners().stopListening(...values),
    }),
  )
  afterAll(() => Promise.all(devices.map((device) => device.close())))

  return {
    ...cloud,
    /** A new user, or another device of one who is there; `url` is that device's own way to the cloud. */
    async join(name: string, known?: UserModel, url = cloud.url()) {
      const { FirebaseDatabaseService, UserModel } = await cloud.device()
      const { connectTo } = await import('../../../local-cloud/testClient')
      const client = connectTo(url)
      devices.push(client)

      const user = known ?? new UserModel()
      if (!known) {
        user.setId(devices.length)
        user.setName(name)
        user.setMail(`${name}${devices.length}@example.com`)
        user.setPassword('secret')
      }
      const service = new Proxy(new FirebaseDatabaseService(user, silentLogger()), {
        get(target, key) {
          const value = Reflect.get(target, key)
          if (typeof value !== 'function') return value
          return (...values: unknown[]) => device.run(client, () => value.apply(target, values))
        },
      })
      const enter = known ? service.signInWithMail : service.registerWithMail
      user.setFirebaseId((await enter(user.getMail(), 'secret')).uid)
      /** For what makes its own services: all that `work` starts goes through the player's connection. */
      const run = <Result>(work: () => Result): Result => device.run(client, work)
      return { user, service, id: user.getFirebaseId(), run }
    },
  }
}

import { AsyncLocalStorage } from 'node:async_hooks'
import type { TestClient } from '../../../local-cloud/testClient'
import { silentLogger, testCloud } from './testCloud'

type Double = typeof import('#/storage/testing/deviceDouble')

/** What may happen to a write on its way. */
export type Fault = 'refuse' | 'lose' | 'lose the answer' | 'send twice'

const LONGEST_DELAY_MS = 4

interface Connection extends TestClient {
  phone: string
  fault?: Fault
  /** A write has got no answer, and will never get one. */
  isLost?: () => void
}

async function loadApp() {
  const device: Double = await import('#/storage/testing/deviceDouble')
  const { LocalDatabaseService } = await import('#/storage/LocalDatabaseService')
  const { AsyncStorageService } = await import('#/storage/AsyncStorageService')
  const { FirebaseDatabaseService } = await import('../FirebaseDatabaseService')
  const { UserModel } = await import('#/core/records/UserModel')
  const { WordModel } = await import('#/core/records/WordModel')
  return {
    ...{ device, FirebaseDatabaseService, UserModel, WordModel },
    entries: new AsyncStorageService(),
    local: new LocalDatabaseService(silentLogger()),
  }
}
export type App = Awaited<ReturnType<typeof loadApp>>

async function loadAfresh(): Promise<App> {
  jest.resetModules()
  const { WebSocket, fetch } = globalThis
  const app = await loadApp()
  // With the modules came Expo's own fetch, which needs a phone.
  Object.assign(globalThis, { WebSocket, fetch })
  return app
}

/** Devices that keep what they have stored when the app ends, at whatever moment, and starts again. */
export function testDevices() {
  const cloud = testCloud()
  const current = new AsyncLocalStorage<Connection>()
  const connections: Connection[] = []
  let sdk: typeof import('../sdk')

  /** The cloud's library is loaded once; each caller gets the connection of the device that is acting. */
  function routeSdk() {
    const never = () => {
      current.getStore()?.isLost?.()
      return new Promise<never>(() => {})
    }
    const update = async (...values: Parameters<typeof sdk.update>) => {
      const connection = current.getStore()
      const { fault } = connection ?? {}
      if (connection) connection.fault = undefined
      if (fault === 'refuse') throw new Error('The connection is lost')
      if (fault === 'lose') return never()
      await sdk.update(...values)
      if (fault === 'lose the answer') return never()
      await delay()
      // An unanswered write goes out once more with the next connection.
      if (fault === 'send twice') await sdk.update(...values)
    }
    // On a real line, others write while a device reads one value after the other.
    const delay = () => new Promise((resolve) => setTimeout(resolve, Math.random() * LONGEST_DELAY_MS))
    const get = async (...values: Parameters<typeof sdk.get>) => {
      await delay()
      return sdk.get(...values)
    }
    return Object.create(sdk, {
      auth: { get: () => current.getStore()?.auth ?? sdk.auth },
      database: { get: () => current.getStore()?.database ?? sdk.database },
      get: { value: get },
      update: { value: update },
    })
  }

  beforeAll(async () => {
    ;({ sdk } = await cloud.device())
    const { connectTo } = await import('../../../local-cloud/testClient')
    const routed = routeSdk()
    jest.doMock('../sdk', () => routed)
    // Modules without state that take long to load needn't be loaded with every start.
    for (const name of ['#/core/AppConfig', '#/platform/crypto']) {
      const loaded = jest.requireActual(name)
      jest.doMock(name, () => loaded)
    }
    const device = jest.requireActual('#/platform/device')
    const getDeviceId = async () => current.getStore()?.phone
    jest.doMock('#/platform/device', () => ({ ...device, getDeviceId }))
    // All devices are of one learner, and keep the password when the app ends.
    const credentials = jest.requireMock('#/platform/credentials')
    jest.doMock('#/platform/credentials', () => credentials)
    connect = (phone) => {
      const connection = { ...connectTo(cloud.url()), phone }
      connections.push(connection)
      return connection
    }
  })
  let connect: (phone: string) => Connection
  afterAll(() => Promise.all(connections.map((connection) => connection.close())))

  return {
    ...cloud,
    /** A new device, with nothing stored. */
    newDevice() {
      const phone = `phone ${connections.length}`
      const connection = connect(phone)
      let app: App | undefined
      let second: { window: App; connection: Connection } | undefined

      return {
        /**
         * Starts the app with what is stored, or with a backup that takes its place. Whatever the former run still does
         * has no effect.
         */
        async start(backup?: ReadonlyMap<string, string>): Promise<App> {
          void app?.device.dieAfter(0)
          const stored = new Map(backup ?? app?.device.entries)
          app = await loadAfresh()
          for (const [key, text] of stored) app.device.entries.set(key, text)
          return app
        },
        /** The app in a second window of the same browser, which has a connection of its own, and signs in by itself. */
        async openWindow(): Promise<App> {
          const window = await loadAfresh()
          if (app) window.device.openBeside(app.device)
          second = { window, connection: second?.connection ?? connect(phone) }
          return window
        },
        fail(fault?: Fault) {
          connection.fault = fault
        },
        /** Tells when the app waits for an answer that will never come. */
        lost: () =>
          new Promise<void>((resolve) => {
            connection.isLost = resolve
          }),
        /** All that `work` starts goes through this device's connection, or through that of its second window. */
        run: <Result>(work: () => Result, window?: App): Result =>
          current.run(second && window === second.window ? second.connection : connection, work),
      }
    },
  }
}

import { WebSocket } from 'ws'
import { localProject, ownerOf } from '../../../cloud/ownerOf'
import { uploadContent } from '../../../cloud/uploadContent'
import { type Cloud, startTemporaryCloud } from '../../../local-cloud/server'

/**
 * A cloud for the tests of one file. `newDevice` loads the app's modules afresh, with nothing stored: what was loaded
 * before belongs to a device that is switched off.
 */
export function testCloud() {
  // Node's own, under the name that Expo gave it.
  const { originalfetch: fetch } = globalThis as unknown as { originalfetch: typeof globalThis.fetch }
  let cloud: Cloud

  const switchOff = async () => {
    const { app, auth, deleteApp, signOut } = await import('../sdk')
    // A signed-in account renews its token for ever, and Jest would wait for that.
    await signOut(auth)
    await deleteApp(app)
  }
  const load = async () => {
    const [database, { FirebaseDatabaseService }, { FirebaseConnector }, { UserModel }] = await Promise.all([
      import('../database'),
      import('../FirebaseDatabaseService'),
      import('../FirebaseConnector'),
      import('#/core/records/UserModel'),
    ])
    // With the modules came Expo's own fetch, which needs a phone.
    Object.assign(globalThis, { WebSocket, fetch })
    const sdk = await import('../sdk')
    return { sdk, database, FirebaseDatabaseService, FirebaseConnector, UserModel }
  }

  beforeAll(async () => {
    // For what a test uploads before there is a device.
    Object.assign(globalThis, { fetch })
    cloud = await startTemporaryCloud()
    process.env.EXPO_PUBLIC_CLOUD_URL = cloud.url
  })
  afterAll(async () => {
    await switchOff()
    await cloud.close()
  })

  return {
    url: () => cloud.url,
    /** The realtime database past its rules, as its owner sees it. */
    read: (place: string) => cloud.database.read(place),
    write: (place: string, value: unknown) => cloud.database.write(place, value),
    /** Brings a folder of content into it, as its owner does. */
    upload: (folder: string) =>
      uploadContent(ownerOf(localProject(cloud.url, cloud.ownerToken)), folder, { approve: async () => true }),
    device: load,
    async newDevice() {
      await switchOff()
      jest.resetModules()
      return load()
    },
  }
}

export const silentLogger = () => ({ logInfo: jest.fn(), logWarning: jest.fn(), logError: jest.fn() }) as never

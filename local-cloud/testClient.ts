/** For tests that run in Node: the real SDK, connected to a cloud of the test's own. */
import './nodeFetch'
import { deleteApp, initializeApp } from 'firebase/app'
import { connectAuthEmulator, initializeAuth, inMemoryPersistence, signOut } from 'firebase/auth'
import { connectDatabaseEmulator, getDatabase } from 'firebase/database'
import { connectFirestoreEmulator, getFirestore } from 'firebase/firestore/lite'
import { connectFunctionsEmulator, getFunctions } from 'firebase/functions'
import { connectStorageEmulator, getStorage } from 'firebase/storage'
import { startTemporaryCloud } from './server'

export type TestClient = ReturnType<typeof connectTo>

let clients = 0

export function connectTo(url: string) {
  const port = Number(new URL(url).port)
  const app = initializeApp({ apiKey: 'local', projectId: 'local', storageBucket: 'local' }, `client ${clients++}`)
  const auth = initializeAuth(app, { persistence: inMemoryPersistence })
  const database = getDatabase(app)
  const documents = getFirestore(app)
  const files = getStorage(app)
  const functions = getFunctions(app, 'europe-west1')
  connectAuthEmulator(auth, url, { disableWarnings: true })
  connectDatabaseEmulator(database, '127.0.0.1', port)
  connectFirestoreEmulator(documents, '127.0.0.1', port)
  connectStorageEmulator(files, '127.0.0.1', port)
  connectFunctionsEmulator(functions, '127.0.0.1', port)
  return {
    auth,
    database,
    documents,
    files,
    functions,
    /** Jest waits for ever for a client that stays open: a signed-in one keeps a timer for its next token. */
    async close() {
      await signOut(auth)
      await deleteApp(app)
    },
  }
}

/** A cloud of the test's own; closing it closes its clients, too. */
export async function startTestCloud(options?: Parameters<typeof startTemporaryCloud>[0]) {
  const cloud = await startTemporaryCloud(options)
  const connected: TestClient[] = []
  return {
    ...cloud,
    connect(): TestClient {
      const client = connectTo(cloud.url)
      connected.push(client)
      return client
    },
    async close(): Promise<void> {
      await Promise.all(connected.map((client) => client.close()))
      await cloud.close()
    },
  }
}

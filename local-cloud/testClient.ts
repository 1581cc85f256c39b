/** For tests that run in Node: the real SDK, talking to a cloud of the test's own. */
import './nodeFetch'
import fs from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { deleteApp, initializeApp } from 'firebase/app'
import { connectAuthEmulator, initializeAuth, signOut } from 'firebase/auth'
import { connectDatabaseEmulator, getDatabase } from 'firebase/database'
import { connectFirestoreEmulator, getFirestore } from 'firebase/firestore/lite'
import { connectFunctionsEmulator, getFunctions } from 'firebase/functions'
import { connectStorageEmulator, getStorage } from 'firebase/storage'
import { type Cloud, type CloudOptions, startCloud } from './server'

export type TestClient = ReturnType<typeof connect>

let clients = 0

function connect({ url, port }: Cloud) {
  const app = initializeApp({ apiKey: 'local', projectId: 'local', storageBucket: 'local' }, `client ${clients++}`)
  const auth = initializeAuth(app)
  const database = getDatabase(app)
  const documents = getFirestore(app)
  const files = getStorage(app)
  const functions = getFunctions(app, 'europe-west1')
  connectAuthEmulator(auth, url, { disableWarnings: true })
  connectDatabaseEmulator(database, '127.0.0.1', port)
  connectFirestoreEmulator(documents, '127.0.0.1', port)
  connectStorageEmulator(files, '127.0.0.1', port)
  connectFunctionsEmulator(functions, '127.0.0.1', port)
  return { app, auth, database, documents, files, functions }
}

/** A cloud in a folder of its own; `close` ends its clients, too, without which Jest would wait for ever. */
export async function startTestCloud(options: Partial<CloudOptions> = {}) {
  const dataFolder = options.dataFolder ?? fs.mkdtempSync(path.join(os.tmpdir(), 'cloud-'))
  const cloud = await startCloud({ ...options, dataFolder })
  const connected: TestClient[] = []
  return {
    ...cloud,
    dataFolder,
    connect(): TestClient {
      const client = connect(cloud)
      connected.push(client)
      return client
    },
    async close(): Promise<void> {
      // A signed-in client keeps a timer for its next token, also when its app is gone.
      await Promise.all(connected.map(({ auth }) => signOut(auth)))
      await Promise.all(connected.map(({ app }) => deleteApp(app)))
      await cloud.close()
      if (!options.dataFolder) fs.rmSync(dataFolder, { recursive: true, force: true })
    },
  }
}

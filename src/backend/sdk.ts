/**
 * Everything that the app uses of the cloud's own library. It weighs more than the rest of the first screen, so load
 * this file only with `import()`; types alone may come from the library itself.
 */
// Before the database, which looks for it once.
import './monitoredSocket'
import { type FirebaseApp, initializeApp } from 'firebase/app'
import {
  connectAuthEmulator,
  GoogleAuthProvider,
  initializeAuth,
  inMemoryPersistence,
  type Persistence,
} from 'firebase/auth'
import { connectDatabaseEmulator, getDatabase } from 'firebase/database'
import { connectFirestoreEmulator, getFirestore } from 'firebase/firestore/lite'
import { connectFunctionsEmulator, getFunctions } from 'firebase/functions'
import { connectStorageEmulator, getStorage } from 'firebase/storage'
import type { ProviderCredential } from '#/core/records/UserModel'
import { authPersistence } from './authPersistence'
import { localCloud, project } from './cloudProject'

export { deleteApp } from 'firebase/app'
export {
  createUserWithEmailAndPassword,
  deleteUser,
  EmailAuthProvider,
  fetchSignInMethodsForEmail,
  GoogleAuthProvider,
  getAdditionalUserInfo,
  linkWithCredential,
  reauthenticateWithCredential,
  sendPasswordResetEmail,
  signInWithCredential,
  signInWithEmailAndPassword,
  signOut,
  unlink,
  updateEmail,
  updatePassword,
} from 'firebase/auth'
export {
  endAt,
  get,
  goOffline,
  goOnline,
  limitToFirst,
  limitToLast,
  onChildAdded,
  onDisconnect,
  onValue,
  orderByChild,
  query,
  ref,
  runTransaction,
  set,
  startAt,
  update,
} from 'firebase/database'
export { collection, getDocs, query as queryDocuments, where } from 'firebase/firestore/lite'
export { httpsCallable } from 'firebase/functions'
export { deleteObject, getDownloadURL, getMetadata, ref as fileRef, uploadBytes } from 'firebase/storage'

/** The cloud of the developer's machine, where there is no other. */
const local = project ? null : localCloud()
const localPort = Number(local?.port) || (local?.protocol === 'https:' ? 443 : 80)

export const app = initializeApp(project ?? { apiKey: 'local', projectId: 'local', storageBucket: 'local' })

function connect(app: FirebaseApp, persistence: Persistence) {
  const auth = initializeAuth(app, { persistence })
  const database = getDatabase(app)
  if (local) {
    connectAuthEmulator(auth, local.origin, { disableWarnings: true })
    connectDatabaseEmulator(database, local.hostname, localPort)
  }
  return { app, auth, database }
}
export const { auth, database } = connect(app, authPersistence)

let sessions = 0
/** Another sign-in beside that of the app, which notices nothing. `deleteApp` ends it. */
export const openSession = () => connect(initializeApp(app.options, `session ${++sessions}`), inMemoryPersistence)

export const documents = getFirestore(app)
export const files = getStorage(app)
export const functions = getFunctions(app, 'europe-west1')

// By default, the library retries for two minutes, too long to wait for a picture or a course.
files.maxOperationRetryTime = 10_000
// For uploads it is ten minutes.
files.maxUploadRetryTime = 30_000

if (local) {
  connectFirestoreEmulator(documents, local.hostname, localPort)
  connectStorageEmulator(files, local.hostname, localPort)
  connectFunctionsEmulator(functions, local.hostname, localPort)
}

/** The library's own form of a stored credential. Google is the only provider whose accounts sign in with one. */
export const providerCredential = ({ token, secret }: ProviderCredential) =>
  GoogleAuthProvider.credential(token, secret)

/**
 * Everything that the app uses of the cloud's own library. It weighs more than the rest of the first screen, so
 * nobody imports this file but with `import()`; types alone may come from the library itself.
 */
// Before the database, which looks for it once.
import './heardSocket'
import { initializeApp } from 'firebase/app'
import { connectAuthEmulator, GoogleAuthProvider, initializeAuth } from 'firebase/auth'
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

export const app = initializeApp(project ?? { apiKey: 'local', projectId: 'local', storageBucket: 'local' })
export const auth = initializeAuth(app, { persistence: authPersistence })
export const database = getDatabase(app)
export const documents = getFirestore(app)
export const files = getStorage(app)
export const functions = getFunctions(app, 'europe-west1')

// By itself the library goes on for two minutes, and whoever waits for a picture or a course with it.
files.maxOperationRetryTime = 10_000
// For uploads it is ten minutes.
files.maxUploadRetryTime = 30_000

if (!project) {
  const { origin, hostname, port, protocol } = localCloud()
  const portNumber = Number(port) || (protocol === 'https:' ? 443 : 80)
  connectAuthEmulator(auth, origin, { disableWarnings: true })
  connectDatabaseEmulator(database, hostname, portNumber)
  connectFirestoreEmulator(documents, hostname, portNumber)
  connectStorageEmulator(files, hostname, portNumber)
  connectFunctionsEmulator(functions, hostname, portNumber)
}

/** The library's own form of a stored credential. Google is the only provider whose accounts sign in with one. */
export const providerCredential = ({ token, secret }: ProviderCredential) =>
  GoogleAuthProvider.credential(token, secret)

import { browserLocalPersistence, indexedDBLocalPersistence } from 'firebase/auth'

/** The first one that the browser offers. */
export const authPersistence = [indexedDBLocalPersistence, browserLocalPersistence]

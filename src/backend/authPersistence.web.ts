import { browserSessionPersistence } from 'firebase/auth'

/** Each window may have a learner of its own. A new one signs in with what the device knows. */
export const authPersistence = browserSessionPersistence

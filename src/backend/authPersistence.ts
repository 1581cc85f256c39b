import { getReactNativePersistence } from 'firebase/auth'
import { getCredentials, resetCredentials, setCredentials } from '#/platform/credentials'

declare module 'firebase/auth' {
  /** Only the build for phones has it, so the library's own types leave it out. */
  export function getReactNativePersistence(store: {
    setItem(key: string, value: string): Promise<void>
    getItem(key: string): Promise<string | null>
    removeItem(key: string): Promise<void>
  }): import('firebase/auth').Persistence
}

/** Keeps the signed-in account, with its tokens, in the phone's secure store. */
export const authPersistence = getReactNativePersistence({
  setItem: (key, value) => setCredentials(key, 'account', value),
  getItem: async (key) => (await getCredentials(key))?.password ?? null,
  removeItem: resetCredentials,
})

import { getReactNativePersistence } from 'firebase/auth'
import { AppConfig } from '#/core/AppConfig'
import { getCredentials, resetCredentials, setCredentials } from '#/platform/credentials'
import { session } from './session'

declare module 'firebase/auth' {
  /** Only the build for phones has it, so the library's own types leave it out. */
  export function getReactNativePersistence(store: {
    setItem(key: string, value: string): Promise<void>
    getItem(key: string): Promise<string | null>
    removeItem(key: string): Promise<void>
  }): import('firebase/auth').Persistence
}

/**
 * Keeps the signed-in account, with its tokens, in the phone's secure store, where the dictionary extension finds it, too.
 * The extension only reads: a token that it renews late would bring back an account that has signed out.
 */
export const authPersistence = getReactNativePersistence({
  async setItem(key, value) {
    if (!session.isBorrowed) await setCredentials(key, 'account', value, AppConfig.APP_GROUP)
  },
  getItem: async (key) => (await getCredentials(key))?.password ?? null,
  async removeItem(key) {
    if (!session.isBorrowed) await resetCredentials(key)
  },
})

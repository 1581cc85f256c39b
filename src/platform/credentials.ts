import { Platform } from 'react-native'
import {
  getInternetCredentials,
  resetInternetCredentials,
  STORAGE_TYPE,
  setInternetCredentials,
} from 'react-native-keychain'

/** Rejects when the entry could not be written. `accessGroup` lets another app of ours read it, too (iOS). */
export async function setCredentials(server: string, username: string, password: string, accessGroup?: string) {
  // Android's keystore may fail without saying why. With its usual cipher, the library ends the app then
  // (KeychainModule.kt: `e.message!!`).
  const storage = STORAGE_TYPE.AES_CBC
  if (!(await setInternetCredentials(server, username, password, { accessGroup, storage })))
    throw new Error('The device refused to store the credentials')
}

/** Retries on Android, where reads fail now and then. */
async function read(server: string, tries = 3): ReturnType<typeof getInternetCredentials> {
  try {
    return await getInternetCredentials(server)
  } catch (error) {
    if (Platform.OS !== 'android' || tries === 1) throw error
    return read(server, tries - 1)
  }
}

/**
 * Null, too, for what an Android phone can't read any more: a backup brings the entries to a new phone, but not the key
 * that they were encrypted with.
 */
export async function getCredentials(server: string): Promise<{ username: string; password: string } | null> {
  const found = await read(server).catch((error) => {
    if (Platform.OS !== 'android') throw error
    console.warn('The stored credentials can’t be read', error)
    return false as const
  })
  return found ? { username: found.username, password: found.password } : null
}

/** Whether they are missing or undecryptable. Other errors are temporary, as on a locked iPhone. */
export async function areCredentialsLost(server: string): Promise<boolean> {
  try {
    return !(await read(server))
  } catch (error) {
    return Platform.OS === 'android' && /Decryption failed|Could not decrypt/.test(String(error))
  }
}

export async function resetCredentials(server: string): Promise<void> {
  await resetInternetCredentials({ server })
}

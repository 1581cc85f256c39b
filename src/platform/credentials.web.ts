import { createStore, del, get, set, update } from 'idb-keyval'

interface Entry {
  iv: Uint8Array<ArrayBuffer>
  secret: ArrayBuffer
}

const store = createStore('app-credentials', 'entries')

/** Some private windows store no keys. There it lasts as long as the page, and so does what was encrypted with it. */
let keyOfPage: CryptoKey | undefined

/** The browser keeps this key and uses it for us, but never hands out its bytes. */
async function getKey(): Promise<CryptoKey> {
  const known = keyOfPage ?? (await get<CryptoKey>('key', store))
  if (known) return known
  const fresh = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])
  try {
    // Another window may have been faster.
    await update<CryptoKey>('key', (first) => first ?? fresh, store)
    return (await get<CryptoKey>('key', store)) as CryptoKey
  } catch (error) {
    console.warn('The credentials will be forgotten with this page', error)
    keyOfPage ??= fresh
    return keyOfPage
  }
}

export async function setCredentials(server: string, username: string, password: string, _accessGroup?: string) {
  const iv = crypto.getRandomValues(new Uint8Array(12))
  const plain = new TextEncoder().encode(JSON.stringify({ username, password }))
  const secret = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, await getKey(), plain)
  await set(`of ${server}`, { iv, secret } satisfies Entry, store)
}

export async function getCredentials(server: string): Promise<{ username: string; password: string } | null> {
  const entry = await get<Entry>(`of ${server}`, store)
  if (!entry) return null
  // Fails if the key has been replaced: the entry is lost.
  const plain = await crypto.subtle
    .decrypt({ name: 'AES-GCM', iv: entry.iv }, await getKey(), entry.secret)
    .catch((error) => console.warn('The credentials were encrypted with another key', error))
  if (!plain) return null
  return JSON.parse(new TextDecoder().decode(plain))
}

/** Another window may still be signed in, and know them. */
export const areCredentialsLost = async (_server: string): Promise<boolean> => false

export const resetCredentials = (server: string): Promise<void> => del(`of ${server}`, store)

import { requestWithRetry } from '#/backend/requestWithRetry'

export interface SignedMedia {
  uri: string
  isStream: boolean
}

/** The address under which a film or a sound can be played for a while. */
export async function signMedia(path: string): Promise<SignedMedia> {
  if (!path) throw new Error('The lesson names no such file')
  // On demand, as everywhere: an import at the top puts the cloud's whole library into what the first screen waits for.
  const { functions, httpsCallable } = await import('#/backend/sdk')
  if (path.includes('.m3u8')) {
    const sign = httpsCallable<unknown, { signedM3u8File: string }>(functions, 'getSignedM3u8FileFromApp')
    return { uri: (await requestWithRetry(() => sign({ m3u8Path: path }))).data.signedM3u8File, isStream: true }
  }
  const sign = httpsCallable<unknown, { signedUrl: string }>(functions, 'getSignedUrlFromApp')
  return { uri: (await requestWithRetry(() => sign({ path }))).data.signedUrl, isStream: false }
}

import { Linking } from 'react-native'
import { getCredentials, resetCredentials, setCredentials } from './credentials'

/** What a restart leaves for the next start. A link can hold a password, so it waits where passwords do. */
const KEPT = 'linkAfterRestart'
const NONE = 'none'

/** Stores the link for the next start, or that there is none: the system would give a restarted app its old one again. */
export const keepForRestart = (url: string | null): Promise<void> => setCredentials(KEPT, 'link', url ?? NONE)

export const forgetKept = (): Promise<void> => resetCredentials(KEPT)

async function readStartLink(): Promise<{ url: string | null; isKept: boolean }> {
  const kept = await getCredentials(KEPT).catch(() => null)
  if (kept) return { url: kept.password === NONE ? null : kept.password, isKept: true }
  return { url: await Linking.getInitialURL(), isKept: false }
}

export async function takeStartLink(): Promise<string | null> {
  const { url, isKept } = await readStartLink()
  if (isKept) await forgetKept()
  return url
}

/** Whether a link has started the app. It stays for `subscribeToLinks`. */
export const isStartedByLink = async (): Promise<boolean> => !!(await readStartLink()).url

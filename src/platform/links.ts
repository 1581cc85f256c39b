import { createURL } from 'expo-linking'
import { Linking, Share } from 'react-native'
import { type LinkMetadata, makeLink, mayOpen, readParameters, type ShareAnswer } from './linkParameters'
import { forgetKept, keepForRestart, takeStartLink } from './startLink'

/**
 * Opens an address outside the app, or "app-settings:" for the app's page in the system's settings. False when it is
 * of a kind that the app doesn't open, or nothing takes it.
 */
export async function openLink(url: string): Promise<boolean> {
  const isOwnSettings = url.startsWith('app-settings:')
  if (!isOwnSettings && !mayOpen(url)) return false
  try {
    await (isOwnSettings ? openSettings() : Linking.openURL(url))
    return true
  } catch {
    return false
  }
}

/** Opens an app's page in the phone's app store, or on the web where there is no such store. */
export async function openStorePage(packageName: string): Promise<void> {
  const page = `details?id=${packageName}`
  await Linking.openURL(`market://${page}`).catch(() => Linking.openURL(`https://play.google.com/store/apps/${page}`))
}

/** False in a browser. */
export const canOpenSettings: boolean = true

/** Opens the app's own page in the system's settings. */
export const openSettings = (): Promise<void> => Linking.openSettings()

let pending: string | null = null

/**
 * Hands over the parameters of each link that opens the app. The first delivery always comes: that of the link which
 * started the app, or an empty one.
 */
export function subscribeToLinks(handler: (parameters: Record<string, string>) => void): () => void {
  const deliver = (url: string | null) => {
    pending = url
    handler(url ? readParameters(url) : {})
  }
  const subscription = Linking.addEventListener('url', ({ url }) => deliver(url))
  takeStartLink().then(deliver, () => deliver(null))
  return () => subscription.remove()
}

/** Call it before a restart: the next start then gets the link that wasn't followed yet, and no older one. */
export const keepLink = (): Promise<void> => keepForRestart(pending)

/** The link has been followed. */
export function forgetLink(): void {
  if (pending) forgetKept().catch((error) => console.warn('A followed link stays on the device', error))
  pending = null
}

/** A link that opens the app with these parameters. */
export const createInvitationLink = async (parameters: Record<string, string>, metadata?: LinkMetadata) =>
  makeLink(createURL('/'), parameters, metadata)

/** Offers a text to the user's other apps, and tells whether one was chosen. Rejects when that can't be done. */
export async function share(text: string, title?: string): Promise<ShareAnswer> {
  const { action, activityType } = await Share.share({ message: text, title }, { dialogTitle: title, subject: title })
  return action === Share.dismissedAction
    ? { outcome: 'dismissed' }
    : { outcome: 'shared', activityType: activityType ?? undefined }
}

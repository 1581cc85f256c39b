import { showInAddress } from './address'
import { type LinkMetadata, makeLink, mayOpen, readParameters, type ShareAnswer } from './linkParameters'

export async function openLink(url: string): Promise<boolean> {
  if (!mayOpen(url)) return false
  Object.assign(document.createElement('a'), { href: url, target: '_blank', rel: 'noopener noreferrer' }).click()
  return true
}

export const canOpenSettings = false

export async function openSettings(): Promise<void> {
  throw new Error('A browser’s settings can’t be opened from a page')
}

export async function openStorePage(_packageName: string): Promise<void> {
  throw new Error('There is no app store behind a browser')
}

let pending = ''

export function subscribeToLinks(handler: (parameters: Record<string, string>) => void): () => void {
  const first = setTimeout(() => {
    const parameters = readParameters(location.href)
    pending = location.search
    // The link is used once: not again after a reload, and it may hold what nobody should read in the address bar.
    showInAddress('')
    handler(parameters)
  })
  return () => clearTimeout(first)
}

export async function keepLink(): Promise<void> {
  showInAddress(pending)
}

export function forgetLink(): void {
  if (pending) showInAddress('')
  pending = ''
}

export const createInvitationLink = async (parameters: Record<string, string>, metadata?: LinkMetadata) =>
  makeLink(location.origin, parameters, metadata)

export async function share(text: string, title?: string): Promise<ShareAnswer> {
  if (!navigator.share) {
    const copying = navigator.clipboard?.writeText(text) ?? Promise.reject()
    return copying.then(
      () => ({ outcome: 'copied' }),
      () => ({ outcome: 'unavailable' }),
    )
  }
  try {
    await navigator.share({ text, title })
    return { outcome: 'shared' }
  } catch (error) {
    if ((error as Error).name === 'AbortError') return { outcome: 'dismissed' }
    throw error
  }
}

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
    // Clear the link: a reload must not use it again, and it may hold a password.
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
  try {
    await navigator.share({ text, title })
    return { outcome: 'shared' }
  } catch (error) {
    if ((error as Error).name === 'AbortError') return { outcome: 'dismissed' }
  }
  // There is nothing to share with, or the browser refuses: a dialog of before is still open, or the touch too long ago.
  try {
    await navigator.clipboard.writeText(text)
    return { outcome: 'copied' }
  } catch {
    return { outcome: 'unavailable' }
  }
}

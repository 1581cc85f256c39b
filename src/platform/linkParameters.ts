/** What the service of the links is told beside the parameters. */
export interface LinkMetadata {
  /** Other apps show it beside the link. */
  title?: string
  description?: string
  image?: string
  /** For the service's own figures. */
  identifier?: string
  feature?: string
  channel?: string
  /** Where people without the app get to. */
  fallbackUrl?: string
}

/** Addresses come from the outside, too: nothing else may start other apps or run code. */
export const mayOpen = (url: string): boolean => /^(https?|mailto):/i.test(url)

export function readParameters(url: string): Record<string, string> {
  try {
    // Some mail programs escape a link that is escaped already.
    return Object.fromEntries(new URL(url.replace(/%25(?=[0-9a-f]{2})/gi, '%')).searchParams)
  } catch {
    return {}
  }
}

/** Phones open the edition whose address it is. */
const service =
  process.env.EXPO_PUBLIC_FORK === 't8feldor'
    ? process.env.EXPO_PUBLIC_LINK_URL_BUSINESS
    : process.env.EXPO_PUBLIC_LINK_URL

const nameAtService: Record<keyof LinkMetadata, readonly string[]> = {
  title: ['og:title'],
  description: ['og:description'],
  image: ['og:image'],
  identifier: ['~identifier'],
  feature: ['~feature'],
  channel: ['~channel'],
  fallbackUrl: ['$ios_url', '$android_url', '$desktop_url'],
}

/** A link to the service that opens or installs the app, if there is one, or else to the app's own address. */
export function makeLink(ownAddress: string, parameters: Record<string, string>, metadata: LinkMetadata = {}): string {
  const link = new URL(service || ownAddress)
  for (const [name, value] of Object.entries(parameters)) link.searchParams.set(name, value)
  if (service)
    for (const [name, value] of Object.entries(metadata))
      for (const told of nameAtService[name as keyof LinkMetadata]) if (value) link.searchParams.set(told, value)
  return link.href
}

export interface ShareAnswer {
  /** Without anything to share with, the text lies in the clipboard, or nowhere. */
  outcome: 'shared' | 'dismissed' | 'copied' | 'unavailable'
  /** The chosen app, where the system tells it. */
  activityType?: string
}

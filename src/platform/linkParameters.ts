/** What other apps show beside a link. */
export interface LinkMetadata {
  title?: string
  description?: string
  image?: string
}

/** Addresses come from the outside, too: nothing else may start other apps or run code. */
export const mayOpen = (url: string): boolean => /^(https?|mailto):/i.test(url)

export function readParameters(url: string): Record<string, string> {
  try {
    return Object.fromEntries(new URL(url).searchParams)
  } catch {
    return {}
  }
}

const service = process.env.EXPO_PUBLIC_LINK_URL

/** A link to the service that opens or installs the app, if there is one, or else to the app's own address. */
export function makeLink(ownAddress: string, parameters: Record<string, string>, metadata: LinkMetadata = {}): string {
  const link = new URL(service || ownAddress)
  for (const [name, value] of Object.entries(parameters)) link.searchParams.set(name, value)
  if (service)
    for (const [name, value] of Object.entries(metadata)) if (value) link.searchParams.set(`og:${name}`, value)
  return link.href
}

const address = process.env.EXPO_PUBLIC_REMOTE_FLAGS_URL

/** The flags that are set from afar, by name; none while no address is configured. Rejects when they can't be read. */
export async function fetchFlags(): Promise<Record<string, unknown>> {
  if (!address) return {}
  const response = await fetch(address)
  if (!response.ok) throw new Error(`The remote flags answered with ${response.status}`)
  return response.json()
}

import { addEventListener, fetch } from '@react-native-community/netinfo'

export const isConnected = async (): Promise<boolean> => (await fetch()).isConnected ?? false

/** The kind of the connection, as analytics wants it: "wifi", "4g"; empty without one. */
export async function getConnectionType(): Promise<string> {
  const { type, details } = await fetch()
  if (type === 'cellular') return details.cellularGeneration ?? ''
  return type === 'none' ? '' : type
}

/** Tells the present state at once, then each change. */
export function onConnectivityChange(listener: (connected: boolean) => void): () => void {
  let last: boolean | null = null
  return addEventListener(({ isConnected }) => {
    // null: the device doesn't know yet.
    if (isConnected === null || isConnected === last) return
    last = isConnected
    listener(isConnected)
  })
}

import { addEventListener, fetch } from '@react-native-community/netinfo'

export const isConnected = async (): Promise<boolean> => (await fetch()).isConnected ?? false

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

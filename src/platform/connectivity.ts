import { addEventListener, fetch } from '@react-native-community/netinfo'
import { isLineDead, onLineStateChange } from './lineState'

/** Whether there is a network, even if its connection is dead. */
export const hasNetwork = async (): Promise<boolean> => (await fetch()).isConnected ?? false

/** An open but dead connection counts as none. */
export const isConnected = async (): Promise<boolean> => !isLineDead() && (await hasNetwork())

/** The kind of the connection, as analytics wants it: "wifi", "4g"; empty without one. */
export async function getConnectionType(): Promise<string> {
  const { type, details } = await fetch()
  if (type === 'cellular') return details.cellularGeneration ?? ''
  return type === 'none' ? '' : type
}

/** Tells the present state at once, then each change. */
export function onConnectivityChange(listener: (connected: boolean) => void): () => void {
  // null: the device doesn't know yet.
  let hasNetwork: boolean | null = null
  let last: boolean | null = null
  const tell = () => {
    const isConnected = hasNetwork && !isLineDead()
    if (isConnected === null || isConnected === last) return
    last = isConnected
    listener(isConnected)
  }
  const endNetwork = addEventListener(({ isConnected }) => {
    hasNetwork = isConnected ?? hasNetwork
    tell()
  })
  const endLine = onLineStateChange(tell)
  return () => {
    endNetwork()
    endLine()
  }
}

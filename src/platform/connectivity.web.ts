import { isLineDead, onLineStateChange } from './lineState'

/** Whether there is a network, even if its connection is dead. */
export const hasNetwork = async (): Promise<boolean> => navigator.onLine

const hasConnection = () => navigator.onLine && !isLineDead()

export const isConnected = async (): Promise<boolean> => hasConnection()

/** Not every browser tells. */
export const getConnectionType = async (): Promise<string> =>
  (navigator as { connection?: { type?: string } }).connection?.type ?? ''

export function onConnectivityChange(listener: (connected: boolean) => void): () => void {
  const tell = () => listener(hasConnection())
  window.addEventListener('online', tell)
  window.addEventListener('offline', tell)
  const end = onLineStateChange(tell)
  const first = setTimeout(tell)
  return () => {
    clearTimeout(first)
    end()
    window.removeEventListener('online', tell)
    window.removeEventListener('offline', tell)
  }
}

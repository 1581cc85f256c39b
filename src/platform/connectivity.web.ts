export const isConnected = async (): Promise<boolean> => navigator.onLine

/** Not every browser tells. */
export const getConnectionType = async (): Promise<string> =>
  (navigator as { connection?: { type?: string } }).connection?.type ?? ''

export function onConnectivityChange(listener: (connected: boolean) => void): () => void {
  const tell = () => listener(navigator.onLine)
  window.addEventListener('online', tell)
  window.addEventListener('offline', tell)
  const first = setTimeout(tell)
  return () => {
    clearTimeout(first)
    window.removeEventListener('online', tell)
    window.removeEventListener('offline', tell)
  }
}

import { useEffect, useRef } from 'react'
import { onConnectivityChange } from '#/platform/connectivity'

/** While something is missing on the screen, tries again as soon as a lost connection is back. */
export function useReconnection(isMissing: boolean, retry: () => void): void {
  const latest = useRef(retry)
  latest.current = retry
  useEffect(() => {
    if (!isMissing) return
    let wasLost = false
    return onConnectivityChange((isConnected) => {
      if (isConnected && wasLost) latest.current()
      wasLost = !isConnected
    })
  }, [isMissing])
}

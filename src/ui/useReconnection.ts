import { useEffect, useRef } from 'react'
import { onConnectivityChange } from '#/platform/connectivity'

/** While something is missing on the screen, tries again as soon as a lost connection is back. */
export function useReconnection(isMissing: boolean, retry: () => void): void {
  const latest = useRef({ isMissing, retry })
  latest.current = { isMissing, retry }
  // The connection may be back before the failure that it caused is on the screen.
  const connection = useRef({ isThere: true, wasLost: false }).current
  const retryIfBack = () => {
    if (!latest.current.isMissing || !connection.isThere || !connection.wasLost) return
    connection.wasLost = false
    latest.current.retry()
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: it reads what is latest
  useEffect(
    () =>
      onConnectivityChange((isThere) => {
        connection.isThere = isThere
        connection.wasLost ||= !isThere
        retryIfBack()
      }),
    [],
  )
  // biome-ignore lint/correctness/useExhaustiveDependencies: what is missing now may have failed before
  useEffect(retryIfBack, [isMissing])
}

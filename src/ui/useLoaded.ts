import { useEffect, useState } from 'react'
import { type IsWanted, waitForDownloadSlot } from '#/backend/waitForDownloadSlot'
import { useStore } from '#/core/useStore'
import { useReconnection } from './useReconnection'

interface Loaded<Value> {
  /** The latest that has come. It stays until the next is there. */
  value: Value | undefined
  /** Why the latest try has failed; it is logged already. */
  failure: unknown
  isLoading: boolean
  retry: () => void
}

const beginning = { value: undefined, failure: undefined, isLoading: true }

/**
 * Loads what a screen shows, again when a key changes, and after a failure as soon as a lost connection is back. Pictures
 * that find no free download slot wait for one. Results for a former key or an unmounted component are dropped: a long
 * `load` can ask `isWanted` and stop. Give the component a `key` if the former value mustn't stay meanwhile.
 */
export function useLoaded<Value>(
  load: (isWanted: IsWanted) => Promise<Value>,
  keys: readonly unknown[],
  warningId?: string,
): Loaded<Value> {
  const { logger } = useStore()
  const [state, setState] = useState<Omit<Loaded<Value>, 'retry'>>(beginning)
  const [tries, setTries] = useState(0)
  const begin = () => setState((state) => (state.isLoading ? state : { ...state, isLoading: true }))
  // biome-ignore lint/correctness/useExhaustiveDependencies: the keys say when it loads
  useEffect(() => {
    let isShown = true
    begin()
    const isWanted = () => isShown
    waitForDownloadSlot(() => load(isWanted), isWanted).then(
      (value) => isShown && setState({ value, failure: undefined, isLoading: false }),
      (failure) => {
        logger.logWarning(failure, warningId)
        if (isShown) setState(({ value }) => ({ value, failure, isLoading: false }))
      },
    )
    return () => {
      isShown = false
    }
  }, [...keys, tries])
  const retry = () => {
    begin()
    setTries((count) => count + 1)
  }
  useReconnection(!!state.failure, retry)
  return { ...state, retry }
}

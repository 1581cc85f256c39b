import { useEffect, useState } from 'react'
import { useStore } from '#/core/useStore'

interface Loaded<Value> {
  /** The latest that has come. It stays until the next is there. */
  value: Value | undefined
  /** Why the latest try has failed; it is logged already. */
  failure: unknown
  retry: () => void
}

/**
 * What a screen shows once it has come, loaded again whenever one of the keys is another. What comes for a former key, or
 * when the component is gone, is dropped; `isWanted` tells a long loading so. Give the component a `key` if nothing of the
 * former may stay.
 */
export function useLoaded<Value>(
  load: (isWanted: () => boolean) => Promise<Value>,
  keys: readonly unknown[],
  warningId?: string,
): Loaded<Value> {
  const { logger } = useStore()
  const [state, setState] = useState<{ value?: Value; failure?: unknown }>({})
  const [tries, setTries] = useState(0)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the keys say when it loads
  useEffect(() => {
    let isShown = true
    load(() => isShown).then(
      (value) => isShown && setState({ value }),
      (failure) => {
        logger.logWarning(failure, warningId)
        if (isShown) setState(({ value }) => ({ value, failure }))
      },
    )
    return () => {
      isShown = false
    }
  }, [...keys, tries])
  return { value: state.value, failure: state.failure, retry: () => setTries((count) => count + 1) }
}

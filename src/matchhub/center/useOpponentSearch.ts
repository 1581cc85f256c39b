import { useRef, useState } from 'react'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { useStore } from '#/core/useStore'
import type { TextKey } from '#/texts/texts'
import { showFailure } from '#/ui/popups/showFailure'
import { useOnce } from '#/ui/useOnce'
import { estimateWait, OpponentSearch } from '../OpponentSearch'

interface Waiting {
  phase: TextKey
  seconds: number
}

/** A search that ends with its screen. `waiting` is there while it runs. */
export function useOpponentSearch() {
  const store = useStore()
  const [waiting, setWaiting] = useState<Waiting>()
  const [estimatedWaitingTime] = useState(() => estimateWait())
  const search = useRef<OpponentSearch>(undefined)
  const show = (change: Partial<Waiting>) => setWaiting((before) => before && { ...before, ...change })
  const abort = () => search.current?.abortMatchMaking().catch((error) => store.logger.logWarning(error))

  useOnce(() => () => void abort())

  function start(course: UserLanguageModel) {
    setWaiting({ phase: 'MESSAGE_MATCHMAKING__SEARCHING_OPPONENT', seconds: 0 })
    search.current = new OpponentSearch(store, course, {
      onChange: (isFound) =>
        show({ phase: isFound ? 'MESSAGE_MATCHMAKING__OPPONENT_FOUND' : 'MESSAGE_MATCHMAKING__SEARCHING_OPPONENT' }),
      onSecond: (seconds) => show({ seconds }),
      onEnd(failure) {
        setWaiting(undefined)
        if (failure) showFailure(undefined, failure)
      },
    })
    return search.current.startMatchMaking()
  }
  function cancel() {
    show({ phase: 'MESSAGE_MATCHMAKING__ABORTING' })
    void abort()
  }
  return { waiting: waiting && { ...waiting, estimatedWaitingTime }, start, cancel }
}

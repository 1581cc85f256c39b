import './fileReaderFix'
import { retry } from '#/basics/retry'
import { isStorageFull } from '#/storage/isStorageFull'
import { request } from './connectionCheck'

/**
 * For requests that change nothing in the cloud: retries once, as single requests get lost on the move. `patience` is the
 * timeout for both together, in ms.
 */
export const requestWithRetry = <Value>(
  send: (signal: AbortSignal) => Promise<Value>,
  patience?: number,
): Promise<Value> =>
  request(
    (signal) =>
      retry(() => send(signal), {
        tries: 2,
        pause: 500,
        isLasting: (error) => signal.aborted || isStorageFull(error),
      }),
    patience,
  )

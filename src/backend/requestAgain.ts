import './fileReaderFix'
import { retry } from '#/basics/retry'
import { isStorageFull } from '#/storage/isStorageFull'
import { request } from './connectionCheck'

/**
 * For what changes nothing in the cloud: on the move, single requests get lost, so it is asked for once more. Nobody waits
 * longer than `patience` for both.
 */
export const requestAgain = <Value>(send: (signal: AbortSignal) => Promise<Value>, patience?: number): Promise<Value> =>
  request(
    (signal) =>
      retry(() => send(signal), {
        tries: 2,
        pause: 500,
        isLasting: (error) => signal.aborted || isStorageFull(error),
      }),
    patience,
  )

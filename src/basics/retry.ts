import { TimeoutHelper } from './TimeoutHelper'

interface RetryOptions {
  /** In all. */
  tries: number
  /** In ms, between two of them. */
  pause: number
  /** Whether a failure won't pass: then there is no further try. */
  isLasting?: (error: unknown) => boolean
}

/** Repeats work that has failed. Rejects as the last try did. */
export async function retry<Result>(
  work: () => Promise<Result>,
  { tries, pause, isLasting = () => false }: RetryOptions,
): Promise<Result> {
  for (let count = 1; ; count++) {
    try {
      return await work()
    } catch (error) {
      if (count === tries || isLasting(error)) throw error
      await TimeoutHelper.timeout(pause)
    }
  }
}

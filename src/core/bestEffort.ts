import { PromiseHelper } from '#/basics/PromiseHelper'
import type { Logger } from './Logger'

/**
 * Runs what a step can do without: a picture, a sound, a mail list, a push token, a report. Never rejects: returns
 * undefined when it fails or takes longer than `patience` milliseconds, and logs it. By default it doesn't wait for the
 * value.
 */
export async function bestEffort<Value>(
  logger: Pick<Logger, 'logWarning'>,
  work: () => Value | Promise<Value>,
  patience = 0,
): Promise<Value | undefined> {
  const running = (async () => work())()
  running.catch((error) => logger.logWarning(error))
  try {
    return await PromiseHelper.rejectAfterTimeout(running, patience)
  } catch (error) {
    const isLate = error === undefined
    if (isLate && patience > 0) logger.logWarning(new Error(`Went on without something that took over ${patience} ms`))
    return undefined
  }
}

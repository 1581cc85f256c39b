import { PromiseHelper } from '#/basics/PromiseHelper'
import type { ApplicationStore } from '#/core/ApplicationStore'

const LONGEST_WAIT = 5000

/** Asks for the latest sponsors. What the device has will do when they don't come soon. */
export async function renewSponsors({ commonsLoader, isConnected, logger }: ApplicationStore): Promise<void> {
  if (!isConnected) return
  commonsLoader.sponsorsTask = commonsLoader.syncSponsors()
  await PromiseHelper.withTimeout(commonsLoader.sponsorsTask, LONGEST_WAIT).catch((error) => logger.logWarning(error))
}

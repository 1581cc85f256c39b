import { PromiseHelper } from '#/basics/PromiseHelper'
import type { ApplicationStore } from '../ApplicationStore'

const PATIENCE = 2500
const MAX_SYNCS = 3

/** Stores the data that ship with the app, and asks the cloud whether newer ones have to come before the start goes on. */
async function prepareCommons(store: ApplicationStore): Promise<boolean> {
  const { commonsLoader } = store
  const remoteVersions = commonsLoader.getRemoteEntry()
  remoteVersions.then(
    () => {
      store.isCloudSilent = false
    },
    () => {}, // looked at below
  )
  await commonsLoader.initializeCommons()
  if (!store.isConnected) return false
  // Only now: the data that ship with the app may be new enough.
  const isNeeded = remoteVersions.then(() => commonsLoader.isUrgentSyncNeeded()).catch(() => false)
  const answer = await PromiseHelper.withTimeout(isNeeded, PATIENCE)
  if (answer === undefined) store.isCloudSilent = true
  return answer ?? false
}

/** Data that all users share, and whether a start has to wait for them. */
export const commonsOperations = {
  /** Always answers; the sync itself begins in any case, once. */
  async isUrgentSyncNeeded(this: ApplicationStore): Promise<boolean> {
    let load = () => {}
    const isPrepared = new Promise<void>((resolve) => {
      load = resolve
    })
    // Whoever signs in by a link waits for it before it has begun: a new device knows no courses until then.
    this.commonsLoaderTask ??= isPrepared.then(() => this.loadCommons())
    // Somebody may wait for it later, or nobody.
    this.commonsLoaderTask.catch((error) => this.logger.logWarning(error))
    this.catalogueTask ??= isPrepared.then(() => this.loadCatalogue())
    try {
      return await prepareCommons(this)
    } catch (error) {
      this.logger.logWarning(error)
      return false
    } finally {
      load()
    }
  },

  /** Which courses there are, and what they have to have. Without an answer, the device's own list counts. */
  async loadCatalogue(this: ApplicationStore): Promise<void> {
    const { commonsLoader, logger } = this
    try {
      await commonsLoader.once('syncTargetLanguages')
    } catch (error) {
      logger.logWarning(error)
    }
  },

  async loadCommons(this: ApplicationStore): Promise<void> {
    const { commonsLoader } = this
    // The answer may come after the start has gone on. Nobody is interrupted then: who opens the next screen waits.
    if (await commonsLoader.isUrgentSyncNeeded()) this.urgentSyncNeeded = Promise.resolve(true)
    for (let syncs = 0; syncs < MAX_SYNCS; syncs++) if (await commonsLoader.syncCommons()) return
  },
}

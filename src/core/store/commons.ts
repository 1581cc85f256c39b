import type { ApplicationStore } from '../ApplicationStore'

const PATIENCE = 2500
const MAX_SYNCS = 3

/** Data that all users share, and whether a start has to wait for them. */
export const commonsOperations = {
  /** Always answers; the sync itself begins in any case, once. */
  async isUrgentSyncNeeded(this: ApplicationStore): Promise<boolean> {
    const { commonsLoader } = this
    let load = () => {}
    const isPrepared = new Promise<void>((resolve) => {
      load = resolve
    })
    // Whoever signs in by a link waits for it before it has begun: a new device knows no courses until then.
    this.commonsLoaderTask ??= isPrepared.then(() => this.loadCommons())
    // Somebody may wait for it later, or nobody.
    this.commonsLoaderTask.catch((error) => this.logger.logWarning(error))
    const remoteVersions = commonsLoader.getRemoteEntry()
    remoteVersions.then(
      () => {
        this.isCloudSilent = false
      },
      () => {}, // looked at below
    )
    try {
      await commonsLoader.initializeCommons()
    } catch (error) {
      this.logger.logWarning(error)
      load()
      return false
    }
    if (!this.isConnected) {
      load()
      return false
    }
    // Only now: the data that ship with the app may be new enough.
    const isNeeded = remoteVersions.then(() => commonsLoader.isUrgentSyncNeeded()).catch(() => false)
    let timer: ReturnType<typeof setTimeout> | undefined
    const late = new Promise<false>((resolve) => {
      timer = setTimeout(() => {
        this.isCloudSilent = true
        resolve(false)
      }, PATIENCE)
    })
    const answer = await Promise.race([isNeeded, late])
    clearTimeout(timer)
    load()
    return answer
  },

  async loadCommons(this: ApplicationStore): Promise<void> {
    const { commonsLoader } = this
    // The answer may come after the start has gone on. Nobody is interrupted then: who opens the next screen waits.
    if (await commonsLoader.isUrgentSyncNeeded()) this.urgentSyncNeeded = Promise.resolve(true)
    for (let syncs = 0; syncs < MAX_SYNCS; syncs++) if (await commonsLoader.syncCommons()) return
  },
}

import { PromiseHelper } from '#/basics/PromiseHelper'
import type { ApplicationStore } from '../ApplicationStore'

const PATIENCE = 2500
const MAX_SYNCS = 3
/** While the user waits for a new course. */
const CATALOGUE_PATIENCE = 15_000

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
  /** Always answers. */
  async isUrgentSyncNeeded(this: ApplicationStore): Promise<boolean> {
    try {
      return await prepareCommons(this)
    } catch (error) {
      this.logger.logWarning(error)
      return false
    }
  },

  /** Begins a sync, unless one runs or nothing is to be asked for: the app may have been offline, or in a pocket for days. */
  renewCommons(this: ApplicationStore): void {
    if (this.commonsLoaderTask || this.commonsLoader.isUpToDate()) return
    this.commonsLoaderTask = this.loadCommons()
      .catch((error) => this.logger.logWarning(error))
      .finally(() => {
        this.commonsLoaderTask = undefined
      })
  },

  /** Which courses there are, and what they have to have. Without an answer, the device's own list counts. */
  async loadCatalogue(this: ApplicationStore): Promise<void> {
    await this.urgentSyncNeeded
    await this.commonsLoader.once('syncTargetLanguages').catch((error) => this.logger.logWarning(error))
  },

  /** For a course that the device doesn't know: returns whether the cloud has answered. Its names follow. */
  async renewCatalogue(this: ApplicationStore): Promise<boolean> {
    const hasAnswered = await this.commonsLoader.renew('syncTargetLanguages', CATALOGUE_PATIENCE)
    this.renewCommons()
    return hasAnswered
  },

  async loadCommons(this: ApplicationStore): Promise<void> {
    const { commonsLoader } = this
    await this.urgentSyncNeeded
    // If the answer comes after the start has gone on, only the next start screen waits.
    if (await commonsLoader.isUrgentSyncNeeded()) this.urgentSyncNeeded = Promise.resolve(true)
    for (let syncs = 0; syncs < MAX_SYNCS; syncs++) if (await commonsLoader.syncCommons()) break
    this.urgentSyncNeeded = Promise.resolve(false)
    await this.loadCourseNames()
    if (!this.user.getId()) return
    // It may be new, or have changed.
    await this.takePersonalSponsor(this.user)
    await this.contentLoader.loadMilestones(this.sponsor.getSponsorID())
  },
}

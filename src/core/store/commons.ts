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
    () => {}, // a failure is handled below
  )
  await commonsLoader.initializeCommons()
  if (!store.isConnected) return false
  // Only now: the data that ship with the app may be new enough.
  const answering = remoteVersions.then(() => commonsLoader.isUrgentSyncNeeded()).catch(() => false)
  const answer = await PromiseHelper.withTimeout(answering, PATIENCE)
  if (answer === undefined) store.isCloudSilent = true
  return answer ?? false
}

/** Data that all users share, and whether a start has to wait for them. */
export const commonsOperations = {
  /** Never rejects. */
  async isUrgentSyncNeeded(this: ApplicationStore): Promise<boolean> {
    try {
      return await prepareCommons(this)
    } catch (error) {
      this.logger.logWarning(error)
      return false
    }
  },

  /** Begins a sync, unless one runs or the last one is recent: the app may have been offline, or away for days. */
  renewCommons(this: ApplicationStore): void {
    if (this.commonsLoaderTask || this.commonsLoader.isUpToDate()) return
    this.commonsLoaderTask = this.loadCommons()
      .catch((error) => this.logger.logWarning(error))
      .finally(() => {
        this.commonsLoaderTask = undefined
      })
  },

  /** Updates the device's catalogue of courses, unless that was done lately. Never rejects: offline, it stays as it is. */
  async loadCatalogue(this: ApplicationStore): Promise<void> {
    await this.urgentSyncNeeded
    await this.commonsLoader.once('syncTargetLanguages').catch((error) => this.logger.logWarning(error))
  },

  /** Updates the catalogue for a course that the device doesn't know. Returns whether the cloud has answered. */
  async renewCatalogue(this: ApplicationStore): Promise<boolean> {
    const hasAnswered = await this.commonsLoader.renew('syncTargetLanguages', CATALOGUE_PATIENCE)
    // Brings the names of the new courses.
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
    // The user's sponsor may be new, or have changed.
    await this.loadPersonalSponsor(this.user)
    await this.contentLoader.loadMilestones(this.sponsor.getSponsorID())
  },
}

import type { CommonsLoader } from '../CommonsLoader'

/** The versions that the cloud has of everything. */
export const remoteVersions = {
  /** "0" as long as the cloud has no versions. Without a name it only reads them. */
  async getRemoteEntry(this: CommonsLoader, name?: string): Promise<number | string | undefined> {
    this.syncVersions ??= await this._readSyncVersions()
    return this.syncVersions && name ? this.syncVersions[name] : '0'
  },

  async _readSyncVersions(this: CommonsLoader) {
    this.syncVersionsTask ??= this.firebaseDatabaseService.getSyncVersions().finally(() => {
      this.syncVersionsTask = null
    })
    return this.syncVersionsTask
  },

  /** NaN, which is neither newer nor older than any version, when the cloud has none. */
  async getRemoteVersion(this: CommonsLoader, name: string): Promise<number> {
    return Number.parseInt(String(await this.getRemoteEntry(name)), 10)
  },

  async isUrgentSyncNeeded(this: CommonsLoader): Promise<boolean> {
    const remote = this.getRemoteVersion('Urgent')
    const [stored, newest] = await Promise.all([this.asyncStorageService.getUrgentSyncVersion(), remote])
    return stored < newest
  },
}

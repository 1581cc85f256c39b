import type { SyncVersions } from '#/backend/areas/commonData'
import type { CommonsLoader } from '../CommonsLoader'

/** The versions that the cloud has of everything. */
export const remoteVersions = {
  /** "0" as long as the cloud has no versions. Without a name it only reads them. */
  async getRemoteEntry(this: CommonsLoader, name?: string): Promise<number | string | undefined> {
    const versions = (await this.once('readVersions')) as SyncVersions | null
    return versions && name ? versions[name] : '0'
  },

  readVersions(this: CommonsLoader): Promise<SyncVersions | null> {
    return this.firebaseDatabaseService.getSyncVersions()
  },

  /** NaN, which is neither newer nor older than any version, when the versions lack this name. */
  async getRemoteVersion(this: CommonsLoader, name: string): Promise<number> {
    return Number.parseInt(String(await this.getRemoteEntry(name)), 10)
  },

  async isUrgentSyncNeeded(this: CommonsLoader): Promise<boolean> {
    const remote = this.getRemoteVersion('Urgent')
    const [stored, newest] = await Promise.all([this.asyncStorageService.getUrgentSyncVersion(), remote])
    return stored < newest
  },
}

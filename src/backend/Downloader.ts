import { TimeoutHelper } from '#/basics/TimeoutHelper'
import { AppConfig } from '#/core/AppConfig'
import { remove, size } from '#/platform/files'
import { unzip } from '#/platform/zip'
import { FirebaseStorageService } from './FirebaseStorageService'
import { risingTime } from './risingTime'
import { NO_FREE_SLOT } from './waitForDownloadSlot'

const { MAX_PARALLEL_DOWNLOADS, MAX_RETRIES_PARALLEL_DOWNLOADS, PAUSE_BEFORE_RETRY_PARALLEL_DOWNLOADS } = AppConfig

/** What screens download while they are shown. The app has one for its whole run. */
export class Downloader {
  parallelDownloads = 0
  /** What is on its way, by its place on the device. */
  readonly paths = new Map<string, Promise<void>>()
  readonly firebaseStorageService = new FirebaseStorageService()

  /** Screens show the same picture many times: all wait for one fetch. After a failure, the next one tries again. */
  private share(localPath: string, fetchFile: () => Promise<void>): Promise<void> {
    const fetch = this.paths.get(localPath) ?? fetchFile().finally(() => this.paths.delete(localPath))
    this.paths.set(localPath, fetch)
    return fetch
  }

  downloadFile(storagePath: string, localPath: string): Promise<void> {
    return this.share(localPath, () => this.downloadInTurn(storagePath, localPath))
  }

  /** Waits for one of the few download slots, but not for ever. */
  private async downloadInTurn(storagePath: string, localPath: string): Promise<void> {
    for (let waits = 0; this.parallelDownloads >= MAX_PARALLEL_DOWNLOADS; waits++) {
      if (waits === MAX_RETRIES_PARALLEL_DOWNLOADS) throw NO_FREE_SLOT
      // Random, so that those who wait don't all come back at once.
      await TimeoutHelper.timeout(100 + Math.random() * PAUSE_BEFORE_RETRY_PARALLEL_DOWNLOADS)
    }
    this.parallelDownloads++
    try {
      await this.firebaseStorageService.downloadFile(storagePath, localPath)
    } finally {
      this.parallelDownloads--
    }
  }

  /** Never rejects: callers check whether the picture is there. */
  downloadFileIfAvailable(storagePath: string): Promise<void> {
    return this.share(`/targetLanguagesNew/${storagePath}`, () =>
      this.firebaseStorageService.downloadFileIfNotAvailable(storagePath),
    )
  }

  downloadTrikot(baseFolder: string, fileName: string, size: string): Promise<void> {
    const folder = `Images/SponsorTrikots${size === 'Large' ? '' : size}`
    return this.downloadFile(`${folder}/${fileName}`, `${baseFolder}${size}/${fileName}`)
  }

  /** The pictures, then the sounds of a placement test. Packages are numbered; the first missing one ends the series. */
  async downloadTestingContent(language: string, title: string, prefix: string): Promise<void> {
    for (const kind of ['Images', 'Sounds']) {
      for (let number = 1; ; number++) {
        const archive = `${kind}/${language}/Packages/${title}/${prefix}${number}.zip`
        if (!(await this.firebaseStorageService.getMetadata(archive))) break
        const local = `cache:/courses/${language}${title}${risingTime()}type${number}.zip`
        await this.firebaseStorageService.downloadFile(archive, local)
        await this._unzipFile(local, `/${language}/${title}`)
        void remove(local).catch(() => {})
      }
    }
  }

  /** Archives of 50 bytes or less are empty. */
  async _unzipFile(archive: string, folder: string): Promise<void> {
    if ((await size(archive)) > 50) await unzip(archive, folder)
  }
}

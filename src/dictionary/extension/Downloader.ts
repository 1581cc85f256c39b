import { TimeoutHelper } from '#/basics/TimeoutHelper'
import { FirebaseStorageService } from './FirebaseStorageService'

const MOST_WAITS = 5

/** Finds the addresses of the cloud's files, one after the other, and remembers them. */
export class Downloader {
  private blocked = false
  private readonly urls = new Map<string, string>()
  private readonly firebaseStorageService = new FirebaseStorageService()

  async downloadFile(path: string, waits = 0): Promise<string> {
    if (this.blocked) {
      if (waits >= MOST_WAITS) throw 'Too many parallel downloads for too long'
      await TimeoutHelper.timeout(Math.round(100 + Math.random() * 1000))
      return this.downloadFile(path, waits + 1)
    }
    this.blocked = true
    try {
      const url = this.urls.get(path) ?? (await this.firebaseStorageService.downloadFile(path))
      this.urls.set(path, url)
      return url
    } finally {
      this.blocked = false
    }
  }
}

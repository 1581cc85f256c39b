import type { FullMetadata } from 'firebase/storage'
import { codeOf } from '#/basics/codeOf'
import { retry } from '#/basics/retry'
import { AppConfig } from '#/core/AppConfig'
import { addressOf, download, exists, move, readText, remove, size } from '#/platform/files'
import { functionsAddress } from './cloudProject'
import { noteReceiving, noteSending, request } from './connectionCheck'
import { pushKey } from './pushKey'
import { requestWithRetry } from './requestWithRetry'
import { risingTime } from './risingTime'

/** Gets the share of a file that has arrived, from 0 to 1. */
export type Progress = (share: number) => void

/** In ms: the cloud's library waits for ever for a request that hangs. */
const SILENCE = 30_000

async function fileAt(storagePath: string) {
  const sdk = await import('./sdk')
  return { sdk, file: sdk.fileRef(sdk.files, storagePath) }
}

const isNotFound = (error: unknown) => codeOf(error) === 'storage/object-not-found'

/** Gives up silently in the end: callers look for the file. */
const tryToFetch = (fetchFile: () => Promise<void>): Promise<void> =>
  retry(fetchFile, { tries: 4, pause: 500 }).catch(() => {})

/** Files of the cloud. Paths on the device are those of `#/platform/files`. */
export class FirebaseStorageService {
  async downloadFile(storagePath: string, localPath: string, progress?: Progress): Promise<void> {
    const { sdk, file } = await fileAt(storagePath)
    const onProgress = (done: number, total: number) => {
      noteReceiving()
      // A compressed download becomes longer than `total`.
      if (total > 0) progress?.(Math.min(done / total, 1))
    }
    const address = await request(() => sdk.getDownloadURL(file), SILENCE)
    await requestWithRetry((signal) => download(address, localPath, { onProgress, signal }))
    progress?.(1)
  }

  async getFileSize(storagePath: string): Promise<number> {
    const { sdk, file } = await fileAt(storagePath)
    return (await request(() => sdk.getMetadata(file), SILENCE)).size
  }

  /** True also when the cloud can't be asked. */
  async fileExists(storagePath: string): Promise<boolean> {
    try {
      return (await this.getFileSize(storagePath)) >= 0
    } catch (error) {
      return !isNotFound(error)
    }
  }

  /** Nothing when there is no such file, or when it can't be asked for. */
  async getMetadata(storagePath: string): Promise<FullMetadata | undefined> {
    let metadata: FullMetadata | undefined
    await tryToFetch(async () => {
      const { sdk, file } = await fileAt(storagePath)
      try {
        metadata = await request(() => sdk.getMetadata(file), SILENCE)
      } catch (error) {
        if (!isNotFound(error)) throw error
      }
    })
    return metadata
  }

  /** Brings a picture of the catalogue, of a topic or a lesson to the place where screens look for it. */
  downloadFileIfNotAvailable(storagePath: string): Promise<void> {
    return this.fetchOnce(
      storagePath,
      `/targetLanguagesNew/${storagePath}`,
      `cache:/courseImagesUpdated/${storagePath}`,
    )
  }

  downloadAssetIfNotAvailable(localPath: string, storagePath: string): Promise<void> {
    return this.fetchOnce(storagePath, localPath, `cache:${localPath}`)
  }

  private fetchOnce(storagePath: string, target: string, temporary: string): Promise<void> {
    return tryToFetch(async () => {
      if (await exists(target)) return
      const expected = await this.getFileSize(storagePath)
      await this.downloadFile(storagePath, temporary)
      if ((await size(temporary)) === expected) await move(temporary, target)
    })
  }

  downloadSponsorLogo(storagePath: string): Promise<void> {
    return tryToFetch(() => this.downloadFile(storagePath, `/SponsorLogos/${storagePath}`))
  }

  /** Takes a path of the file store, or the address of a picture that was just made. */
  async uploadFile(local: string, storagePath: string): Promise<void> {
    const content = await readBlob(/^(file|blob|content):/.test(local) ? local : addressOf(local))
    const { sdk, file } = await fileAt(storagePath)
    noteSending(content.size)
    await request(() => sdk.uploadBytes(file, content))
  }

  /** A file that isn't there is as good as deleted. */
  async deleteFile(storagePath: string): Promise<void> {
    const { sdk, file } = await fileAt(storagePath)
    try {
      await request(() => sdk.deleteObject(file), SILENCE)
    } catch (error) {
      if (!isNotFound(error)) throw error
    }
  }

  async uploadImage(address: string, storagePath: string): Promise<void> {
    const { resizePhoto } = await import('#/platform/photos')
    await this.uploadFile(await resizePhoto(address, { height: 400, quality: 0.7 }), storagePath)
  }

  /** The path of a spoken text, which the cloud makes when it is first asked for; nothing when it makes none. */
  async audio(
    languageCode: string,
    folder: string,
    subfolder: string,
    text: string,
    retried = false,
    inCache = true,
    time = risingTime(),
  ): Promise<string | undefined> {
    const name = text.replace(AppConfig.FIREBASE_DB_IDENTIFIER_REGEX, '').slice(0, 30)
    const path = `${inCache ? 'cache:' : ''}/${folder}/${subfolder}/${name}${time}.mp3`
    try {
      await this.downloadFile(`/pollyAudio/${languageCode}/${text}.mp3`, path)
      return path
    } catch {
      if (retried) return
      await this.createAudio(languageCode, text)
      return this.audio(languageCode, folder, subfolder, text, true, inCache, time)
    }
  }

  /** Resolves when the spoken text has been made, or when the project has no function for that. */
  async createAudio(languageCode: string, text: string): Promise<void> {
    const base = functionsAddress(AppConfig.VARIANT.FIREBASE_FUNCTIONS_URL)
    if (!base) return
    const parameters = Object.entries({ word: text, lang: languageCode, sex: 'w' })
    const query = parameters.map(([name, value]) => `${name}=${encodeURIComponent(value)}`).join('&')
    await request((signal) => fetch(`${base}/askPolly?${query}`, { signal }), 30_000)
  }

  async downloadJson<Content>(storagePath: string, progress?: Progress): Promise<Content> {
    const path = `cache:/${pushKey()}.json`
    try {
      await this.downloadFile(storagePath, path, progress)
      return JSON.parse(await readText(path))
    } finally {
      await remove(path)
    }
  }
}

/** Phones can send a file only as the blob that this kind of request makes. */
function readBlob(address: string): Promise<Blob> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest()
    request.onload = () => resolve(request.response)
    request.onerror = () => reject(new Error('The file to upload can’t be read'))
    request.responseType = 'blob'
    request.open('GET', address)
    request.send()
  })
}

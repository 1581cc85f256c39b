import type { DeliveredWord } from '#/backend/areas/words'
import { risingTime } from '#/backend/risingTime'
import { remove, size } from '#/platform/files'
import { unzip } from '#/platform/zip'
import type { ContentLoader } from '../ContentLoader'
import { transfer } from './transfer'

/** The fields of a word that name a picture or a sound. */
export const mediaFields = ['Picture', 'Soundfile', 'SoundfileSentence'] as const

/** Where a course's pictures and sounds lie on the device. */
export const folderOf = (language: string, title: string) => `/${language}/${title}`

/** Words arrive with the bare names of their files. */
export function addFolder(words: readonly DeliveredWord[], folder: string): void {
  for (const word of words) for (const field of mediaFields) if (word[field]) word[field] = `${folder}/${word[field]}`
}

/** Archives of pictures and sounds: fetched, unpacked and removed again. */
export const courseFiles = {
  async _fetchArchive(
    this: ContentLoader,
    storagePath: string,
    name: string,
    folder: string,
    onArrival: () => void,
  ): Promise<void> {
    const archive = `cache:/courses/${name}${risingTime()}.zip`
    try {
      await transfer(() => this.firebaseStorageService.downloadFile(storagePath, archive))
      onArrival()
      await this._unzipFile(archive, folder)
    } finally {
      await this._removeArchive(archive)
    }
  },

  /** Archives of 50 bytes or less are empty. */
  async _unzipFile(this: ContentLoader, archive: string, folder: string): Promise<void> {
    if ((await size(archive)) <= 50) return
    try {
      await unzip(archive, folder)
    } catch (error) {
      this.logger.logWarning(error, 'error_unziping_file')
      throw error
    }
  },

  async _removeArchive(this: ContentLoader, archive: string): Promise<void> {
    await remove(archive).catch((error) => this.logger.logWarning(error, 'error_unlinking_paths'))
  },
}

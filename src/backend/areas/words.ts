import { idOf } from '#/storage/table'
import { itemsOf, read, type Stored } from '../database'
import type { FirebaseConnector } from '../FirebaseConnector'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'
import { FirebaseStorageService, type Progress } from '../FirebaseStorageService'
import { path } from '../path'

/** A word as the cloud delivers it, with its translations into every language. */
export interface DeliveredWord {
  ID: number
  Picture?: string
  Soundfile?: string
  SoundfileSentence?: string
  /** A newer version has withdrawn the word. */
  Deleted?: boolean
  [field: string]: unknown
}

/** One version of a course's words, and where its files lie. */
export interface WordsVersion {
  Number: number
  WordsPath?: string
  ImagesPath?: string
  SoundsPath?: string
  /** The same pictures and sounds in smaller archives, by their names. */
  PackageImagesPaths?: Record<string, string>
  PackageSoundsPaths?: Record<string, string>
}

/** Shorter files may be broken ones; the database has the same words. */
const fewestWordsOfFile = 5

/** The words of the courses. */
export const words = {
  connector: {
    /** "current" is the whole course, every other version what has changed since an earlier one. */
    loadWordsVersions(
      this: FirebaseConnector,
      language: string,
      title: string,
    ): Promise<Record<string, WordsVersion> | null> {
      return this.attempt('loadWordsVersions', () => read(path('Words', language, title, 'Versions')))
    },

    loadWordsCurrentVersion(this: FirebaseConnector, language: string, title: string): Promise<WordsVersion | null> {
      return this.attempt('loadWordsCurrentVersion', () => read(path('Words', language, title, 'Versions', 'current')))
    },

    getWordsFilePath(
      this: FirebaseConnector,
      language: string,
      title: string,
      versionName: string,
    ): Promise<string | null> {
      return this.attempt('getWordsFilePath', () =>
        read(path('Words', language, title, 'Versions', versionName, 'WordsPath')),
      )
    },

    loadWords(
      this: FirebaseConnector,
      language: string,
      title: string,
      versionName: string,
    ): Promise<Stored<DeliveredWord> | null> {
      return this.attempt('loadWords', () => read(path('Words', language, title, versionName)))
    },
  },

  service: {
    async loadWords(
      this: FirebaseDatabaseService,
      language: string,
      title: string,
      versionName: string,
      onProgress?: Progress,
    ): Promise<DeliveredWord[]> {
      let delivered: Stored<DeliveredWord> | null = null
      const file = await this.firebaseConnector.getWordsFilePath(language, title, versionName)
      if (file) {
        this.logger.logBreadcrump('download_words', { language, title, versionName })
        delivered = await new FirebaseStorageService().downloadJson(file, onProgress)
      }
      if (Object.keys(delivered ?? {}).length < fewestWordsOfFile) {
        onProgress?.(0.3)
        // A small version may stand in its file only.
        delivered = (await this.firebaseConnector.loadWords(language, title, versionName)) ?? delivered
        onProgress?.(1)
      }
      const rows = itemsOf(delivered)
      // The device would number the others itself, and take a word that it knows for a new one.
      const words = rows.filter(idOf)
      if (words.length < rows.length)
        this.logger.logWarning(new Error(`Words without an ID in ${language} ${title}: ${rows.length - words.length}`))
      return words
    },
  },
}

import type { DeliveredWord, WordsVersion } from '#/backend/areas/words'
import { whileConnected } from '#/backend/database'
import { codeOf } from '#/basics/codeOf'
import { retry } from '#/basics/retry'
import { AppConfig } from '#/core/AppConfig'
import { noConnection } from '#/core/ErrorModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { freeSpace } from '#/platform/files'
import type { PackageRow } from '#/storage/catalogue'
import { isStorageFull } from '#/storage/isStorageFull'
import type { ContentLoader } from '../ContentLoader'
import { addFolder, folderOf } from './courseFiles'
import { storeWords } from './storeWords'
import { transfer } from './transfer'

const { WORDS, IMAGES, SOUNDS } = AppConfig.PACKAGE_TYPES
type AssetType = typeof IMAGES | typeof SOUNDS

/** In ms, from a package's last try on a bad connection until another run may retry it. */
const retryPause = 5 * 60_000
/** Additional free bytes that allow a retry. */
const roomToTry = 50_000_000

/** The version of the words that the device has, until the course's files are there, too. */
const versionKey = (language: string, title: string) => `courses.loadingVersion.${language}${title}`

/** The archives of a version's pictures and sounds, by their names: one of each kind, or several smaller ones. */
function packagesOf({ PackageImagesPaths, PackageSoundsPaths, ImagesPath = '', SoundsPath = '' }: WordsVersion) {
  if (PackageImagesPaths && PackageSoundsPaths) return { images: PackageImagesPaths, sounds: PackageSoundsPaths }
  return { images: { 1: ImagesPath }, sounds: { 1: SoundsPath } }
}

/** How a course comes onto the device: its words first, then packages of pictures and sounds. */
export const firstLoad = {
  /** `wordsOnly` is for a learner who waits: then it rejects after some time without a connection. */
  async loadCoursesInitially(
    this: ContentLoader,
    courses: readonly UserLanguageModel[],
    wordsOnly = false,
  ): Promise<void> {
    this.progressAllWords = 0
    this.userLanguagesNumber = courses.length
    for (const course of courses) {
      const loading = this.loadCourseInitially(course, wordsOnly)
      await (wordsOnly ? whileConnected(loading) : loading)
    }
  },

  async loadCourseInitially(this: ContentLoader, course: UserLanguageModel, wordsOnly = false): Promise<void> {
    const [language, title] = [course.getLanguage(), course.getTitle()]
    if (!(await this._hasWordsToLoad(language, title))) return this._setProgressForCourse(language, title, 1)

    await this._share(`words of ${language}${title}`, () => this._loadWords(language, title))
    this._setProgressForCourse(language, title, 0.2)
    if (wordsOnly) return

    await this._downloadAssets(language, title)
    const version = await this.asyncStorageService.getItem<number>(versionKey(language, title))
    await this.localDatabaseService.updateWordsVersion(language, title, version ?? 0)
    this._setProgressForCourse(language, title, 1)
  },

  /** A course that the device's catalogue lacks may be new. Only one that the cloud's lacks, too, is skipped. */
  async _hasWordsToLoad(this: ContentLoader, language: string, title: string): Promise<boolean> {
    const { localDatabaseService: local } = this
    const countWords = async () => (await local.getTargetLanguage(language, title)).getItems()
    if ((await countWords()) < 0) {
      if (!(await this._share('catalogue', () => this.renewCatalogue()))) throw noConnection()
      if ((await countWords()) < 0) await local.noteMissingCourse(language, title)
    }
    return (await countWords()) > 0
  },

  /** Loads the words unless that has been done, and notes the packages of the course's files. */
  async _loadWords(this: ContentLoader, language: string, title: string): Promise<void> {
    const { localDatabaseService: local } = this
    const [noted] = await local.getDownloadablePackages(language, title, WORDS)
    if (noted?.Downloaded) return this._trackProgressAllWords(1)

    // Read before the words: if a newer version comes in between, the next update brings its changes again.
    const reading = this.firebaseDatabaseService.loadWordsCurrentVersion(language, title)
    const loading = this._fetchCurrentWords(language, title)
    // A failure is handled below.
    loading.catch(() => {})
    const version = await reading
    if (!version) throw new Error(`The cloud has no version of the course ${language} ${title}`)
    const { images, sounds } = packagesOf(version)
    await local.saveAvailableCoursePackages(language, title, IMAGES, images)
    await local.saveAvailableCoursePackages(language, title, SOUNDS, sounds)
    await local.saveAvailableCoursePackages(language, title, WORDS, { [WORDS]: 'current' })
    await this.asyncStorageService.setItem(versionKey(language, title), Number(version.Number) || 0)
    const words = await loading
    await storeWords(local, language, title, words)
    await this._removeWithdrawn(language, title, words)
    await local.markPackageAsDownloaded(language, title, WORDS, WORDS)
  },

  async _fetchCurrentWords(this: ContentLoader, language: string, title: string): Promise<DeliveredWord[]> {
    const words = await transfer(() =>
      this.firebaseDatabaseService.loadWords(language, title, 'current', (share) => this._trackProgressAllWords(share)),
    )
    if (words.length === 0) throw new Error(`The cloud has no words of ${language} ${title}`)
    addFolder(words, folderOf(language, title))
    return words
  },

  _hasTriedAssets(this: ContentLoader, language: string, title: string, type: AssetType): boolean {
    const download = this.runningAssetDownloads[language + title + type]
    return download !== undefined && Date.now() < download.retryAt
  },

  /** Allows a retry when a full device has more room. */
  async _allowRetries(this: ContentLoader, language: string, title: string): Promise<void> {
    const free = await freeSpace()
    for (const type of [IMAGES, SOUNDS]) {
      const download = this.runningAssetDownloads[language + title + type]
      if (download && free > download.neededSpace) download.retryAt = 0
    }
  },

  /** Runs once in some hours, unless the connection was bad. Later callers await that run. */
  async _downloadAssets(this: ContentLoader, language: string, title: string): Promise<void> {
    const downloads = [IMAGES, SOUNDS].map((type) => {
      const key = language + title + type
      if (!this._hasTriedAssets(language, title, type)) {
        const whenDone = this._downloadPackages(language, title, type, folderOf(language, title))
        this.runningAssetDownloads[key] = {
          whenDone,
          retryAt: Number.POSITIVE_INFINITY,
          neededSpace: Number.POSITIVE_INFINITY,
        }
        // The device's storage has failed, which says nothing about the files.
        whenDone.catch(() => delete this.runningAssetDownloads[key])
      }
      return this.runningAssetDownloads[key].whenDone
    })
    await Promise.all(downloads)
  },

  async _getMissingPackages(this: ContentLoader, language: string, title: string): Promise<PackageRow[]> {
    const lists = [IMAGES, SOUNDS].map((type) =>
      this.localDatabaseService.getDownloadablePackages(language, title, type),
    )
    return (await Promise.all(lists)).flat().filter(({ Downloaded }) => !Downloaded)
  },

  /**
   * Retries the packages that an earlier run or a bad connection left out. False when the cloud has replaced them
   * since, so that the course is to be loaded anew; a full phone must not do that with every start.
   */
  async _completePackages(this: ContentLoader, language: string, title: string): Promise<boolean> {
    await this._allowRetries(language, title)
    const wasTried = [IMAGES, SOUNDS].every((type) => this._hasTriedAssets(language, title, type))
    if (wasTried || (await this._getMissingPackages(language, title)).length === 0) return true
    await this._downloadAssets(language, title)
    for (const { PackagePath } of await this._getMissingPackages(language, title)) {
      if (await this.firebaseStorageService.fileExists(PackagePath)) continue
      const current = await this.firebaseDatabaseService.loadWordsCurrentVersion(language, title)
      // The cloud has lost it: loading the course anew wouldn't bring it, either.
      if (!current || Object.values(packagesOf(current)).some((paths) => Object.values(paths).includes(PackagePath)))
        continue
      await this._resetVersion(language, title)
      return false
    }
    return true
  },

  /** A package that can't be had is left out after some attempts; it stays noted as missing. */
  async _downloadPackages(
    this: ContentLoader,
    language: string,
    title: string,
    type: AssetType,
    folder: string,
  ): Promise<void> {
    const packages = await this.localDatabaseService.getDownloadablePackages(language, title, type)
    for (const [index, { PackageName, PackagePath, Downloaded }] of packages.entries()) {
      let hasArrived = false
      const fetchPackage = async () => {
        await this._fetchArchive(PackagePath, `${type}${language}${title}${index}`, folder, () => {
          hasArrived = true
        })
        await this.localDatabaseService.markPackageAsDownloaded(language, title, PackageName, type)
      }
      try {
        if (!Downloaded) await retry(fetchPackage, { tries: 4, pause: 1000 })
      } catch (error) {
        this.logger.logError(error, 'error_unziping_file_multiple_times')
        const download = this.runningAssetDownloads[language + title + type]
        if (isStorageFull(error)) download.neededSpace = (await freeSpace()) + roomToTry
        else if (!hasArrived && codeOf(error) !== 'storage/object-not-found') download.retryAt = Date.now() + retryPause
      }
      const share = this.progressPerCourse[language]?.[title] ?? 0
      this._setProgressForCourse(language, title, Math.min(share + 0.4 / packages.length, 1))
    }
    const download = this.runningAssetDownloads[language + title + type]
    download.retryAt = Math.min(download.retryAt, Date.now() + AppConfig.CONTENT_FRESH_FOR)
  },
}

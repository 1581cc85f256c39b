import type { DeliveredWord, WordsVersion } from '#/backend/areas/words'
import { risingTime } from '#/backend/risingTime'
import { retry } from '#/basics/retry'
import { AppConfig } from '#/core/AppConfig'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { showMessage } from '#/core/showMessage'
import { alert } from '#/platform/alerts'
import { isStorageFull } from '#/storage/isStorageFull'
import { courseDatabase, type WordRow } from '#/storage/schema'
import { t } from '#/texts/texts'
import type { ContentLoader } from '../ContentLoader'
import { addFolder, folderOf } from './courseFiles'
import { storeWords } from './storeWords'
import { transfer } from './transfer'

type Versions = Record<string, WordsVersion>

/** How newer versions come to a course that is on the device: as changes, one version after the other. */
export const versionUpdates = {
  async _updateWords(this: ContentLoader, course: UserLanguageModel, installedVersion: number): Promise<void> {
    const [language, title] = [course.getLanguage(), course.getTitle()]
    const versions = (await this.firebaseDatabaseService.loadWordsVersions(language, title)) ?? {}
    try {
      await this._downloadNewerVersions(language, title, versions, installedVersion)
    } catch (error) {
      this.logger.logWarning(error, this.logger.ERROR_IDS.CONTENTLOADERCOMPONENT_UPDATE_WORDS_01)
      // The whole course would need even more room.
      if (isStorageFull(error))
        showMessage('ALERT_DEVICE_STORAGE_ALMOST_FULL_TITLE', 'ALERT_DEVICE_STORAGE_ALMOST_FULL_MESSAGE')
      else await this._offerReload(language, title, versions)
    }
  },

  async _downloadNewerVersions(
    this: ContentLoader,
    language: string,
    title: string,
    versions: Versions,
    after: number,
  ): Promise<void> {
    // One without a number would spoil the order.
    const changes = Object.entries(versions).filter(
      ([name, { Number: number }]) => name !== 'current' && Number(number),
    )
    changes.sort(([, one], [, other]) => one.Number - other.Number)
    let installed = after
    for (const [name, version] of changes) {
      // Also passes over the second of two with the same number.
      if (!(Number(version.Number) > installed)) continue
      const download = () => this._downloadVersion(language, title, version, name)
      // A single failure passes; a device stays full.
      await retry(download, { tries: 3, pause: 1000, isLasting: isStorageFull })
      installed = Number(version.Number)
    }
  },

  /** Files first, then the words that need them: what fails before the end changes no word. */
  async _downloadVersion(
    this: ContentLoader,
    language: string,
    title: string,
    { Number: number, ImagesPath, SoundsPath }: WordsVersion,
    name: string,
  ): Promise<void> {
    const { localDatabaseService: local } = this
    const folder = folderOf(language, title)
    const reportProgress = (share: number) => this._setProgressForCourse(language, title, share)
    const words = await transfer(() => this.firebaseDatabaseService.loadWords(language, title, name))
    reportProgress(0.2)

    const start = `cache:/courses/${language}${title}${risingTime()}`
    const archives = [`${start}imagesComplete.zip`, `${start}audiosComplete.zip`]
    try {
      for (const [index, path] of [ImagesPath, SoundsPath].entries()) {
        if (path) await transfer(() => this.firebaseStorageService.downloadFile(path, archives[index]))
        reportProgress(0.4 + index * 0.2)
      }
      for (const [index, archive] of archives.entries()) {
        await this._unzipFile(archive, folder)
        reportProgress(0.7 + index * 0.1)
      }
    } finally {
      for (const archive of archives) await this._removeArchive(archive)
    }

    const present = words.filter(({ Deleted }) => !Deleted)
    const ids = new Set(present.map(({ ID }) => ID))
    const withdrawn = words.filter(({ Deleted, ID }) => Deleted && !ids.has(ID)).map(({ ID }) => ID)
    addFolder(present, folder)
    await storeWords(local, language, title, present)
    // Only now: it also updates the packages in the learner's progress, from the new words.
    await local.removeWordsAndProgresses(language, title, withdrawn, this.user.getId())
    if (name === 'current') await this._removeWithdrawn(language, title, present)
    await local.updateWordsVersion(language, title, Number(number) || 0)
    reportProgress(0.95)
  },

  /** A course that is loaded anew still has the words that have been withdrawn meanwhile. */
  async _removeWithdrawn(
    this: ContentLoader,
    language: string,
    title: string,
    words: readonly DeliveredWord[],
  ): Promise<void> {
    const { localDatabaseService: local } = this
    const ids = new Set(words.map(({ ID }) => Number(ID)))
    const stored = await local.databaseConnector.lookAtTable<WordRow>(
      courseDatabase(language, title),
      AppConfig.TABLE_NAME_WORDS,
    )
    const others = stored.flatMap(({ ID }) => (ids.has(ID) ? [] : ID))
    if (others.length === 0) return
    const { current, ...newer } = (await this.firebaseDatabaseService.loadWordsVersions(language, title)) ?? {}
    const isKnown = ({ Number: number }: WordsVersion) => !Number(number) || Number(number) <= Number(current?.Number)
    // If there is a version newer than the whole course, the other words may belong to it.
    if (!Object.values(newer).every(isKnown)) return
    await local.removeWordsAndProgresses(language, title, others, this.user.getId())
  },

  /** Resolves when the learner's choice has been carried out. */
  _offerReload(this: ContentLoader, language: string, title: string, versions: Versions): Promise<void> {
    const reset = () => this._resetVersion(language, title)
    const reload = async () => {
      await reset()
      await this._downloadVersion(language, title, versions.current, 'current')
    }
    return new Promise((resolve) => {
      const choose = (work: () => Promise<void>) => () => {
        // After a failure, the next start loads it.
        work()
          .catch((error) => this.logger.logWarning(error))
          .finally(resolve)
      }
      alert(t('ALERT_CONTENTLOADER__UPDATE_FAILED_TITLE'), t('ALERT_CONTENTLOADER__UPDATE_FAILED_MESSAGE'), [
        { text: t('GLOBAL__NOW'), onPress: choose(reload), isPreferred: true },
        { text: t('GLOBAL__ON_APP_RESTART'), onPress: choose(reset) },
        { text: t('GLOBAL__LATER'), onPress: () => resolve(), style: 'cancel' },
      ])
    })
  },
}

import { languageKeyOf } from '#/backend/areas/dictionary'
import { mediaKinds } from '#/backend/areas/dictionarySync'
import { personalTitle } from '#/core/courseTitle'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { UserModel } from '#/core/records/UserModel'
import { exists } from '#/platform/files'
import type { ContentLoader } from '../ContentLoader'
import { folderOf } from './courseFiles'

/** Courses of the user's own dictionary words. */
export const personalCourses = {
  /** Takes over the courses that the dictionary extension has made, and tells whether there were new ones. */
  async addNewPersonalCourses(
    this: ContentLoader,
    user: UserModel,
    courses?: readonly UserLanguageModel[],
  ): Promise<boolean> {
    const firebaseId = user.getFirebaseId()
    const made = await this.sharedStorageService.getPersonalCourses(firebaseId)
    if (!made) return false
    const known = courses ?? (await this.localDatabaseService.getUserLanguages(user))
    const added = made
      .map(({ language, title }) => ({ language, title: personalTitle(firebaseId, title) }))
      .filter(({ language, title }) => !known.some((one) => one.getLanguage() === language && one.getTitle() === title))
    for (const { language, title } of added) await this.localDatabaseService.addUserLanguage(user, language, title)
    await this.sharedStorageService.resetPersonalCourses(firebaseId)
    return added.length > 0
  },

  /** After a backup has restored the words without their files, lets the next import bring all words again, with files. */
  async _recallLostFiles(this: ContentLoader, language: string, title: string): Promise<void> {
    if (await exists(folderOf(languageKeyOf(language), title))) return
    const firebaseId = this.user.getFirebaseId()
    const lists = mediaKinds.map((kind) =>
      this.sharedStorageService.getMediaFilesToDownload(firebaseId, language, title, kind),
    )
    const isUnderWay = (await Promise.all(lists)).some((files) => files.length > 0)
    if (!isUnderWay) await this.asyncStorageService.setLastDictionaryUpdate(firebaseId, language, title, 0)
  },

  async _syncPersonalCourse(
    this: ContentLoader,
    user: UserModel,
    course: UserLanguageModel,
    withMedia: boolean,
  ): Promise<void> {
    const list = { language: course.getLanguage(), title: course.getCleanedTitle() }
    if (await this.firebaseDatabaseService.syncDictionary(user, [list], withMedia)) this.hasLoadedContent = true
  },
}

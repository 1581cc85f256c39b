import { cleanIdentifier, languageKeyOf, type PersonalWord } from '#/backend/areas/dictionary'
import { beginImport, type IndexChanges, indexChanges } from '#/backend/areas/dictionaryChanges'
import { personalTitle } from '#/core/courseTitle'
import { LanguageTables } from '#/core/LanguageTables'
import type { UserModel } from '#/core/records/UserModel'
import { type PersonalCourse, SharedStorageService } from '#/core/SharedStorageService'
import { FirebaseConnector } from './FirebaseConnector'

interface Changes extends IndexChanges {
  /** The next update asks for what has changed since then. */
  time: number
}

/** Puts words into personal courses. The app imports them; the search index that both share is kept up here. */
export class FirebaseDatabaseService {
  private readonly firebaseConnector: FirebaseConnector
  private readonly shared = new SharedStorageService()

  constructor(user: UserModel) {
    this.firebaseConnector = new FirebaseConnector(user)
  }

  addToDictionary(
    firebaseId: string,
    language: string,
    title: string,
    identifier: string,
    word: Partial<PersonalWord>,
  ): Promise<void> {
    const key = cleanIdentifier(identifier)
    return this.firebaseConnector.addToDictionary(firebaseId, languageKeyOf(language), title, key, word)
  }

  removeFromDictionary(firebaseId: string, language: string, title: string, identifier: string): Promise<true> {
    return this.firebaseConnector.removeFromDictionary(firebaseId, languageKeyOf(language), title, identifier)
  }

  /** Brings the search index up to date with what changed in the courses. */
  async syncDictionary(user: UserModel, courses: readonly PersonalCourse[]): Promise<void> {
    const firebaseId = user.getFirebaseId()
    const found = await Promise.all(
      courses.map(async ({ language, title }) => ({
        language,
        title,
        changes: await this.getDictionaryItems(user, language, title),
      })),
    )
    for (const { language, title, changes } of found) {
      const { wordIndex, wordIdentifierIndex, wordIndexDelete, wordIdentifierIndexDelete, time } = changes
      const code = LanguageTables.LLONGTOL[language] ?? language
      await this.shared.removeWordsFromIndex(firebaseId, code, wordIndexDelete, wordIdentifierIndexDelete)
      await this.shared.addWordsToIndex(firebaseId, code, wordIndex, wordIdentifierIndex)
      await this.shared.setLastIndicesUpdate(firebaseId, language, personalTitle(firebaseId, title), time)
    }
  }

  async getDictionaryItems(user: UserModel, language: string, title: string): Promise<Changes> {
    const firebaseId = user.getFirebaseId()
    const read = (since: number) =>
      this.firebaseConnector.getDictionaryItemsSince(firebaseId, languageKeyOf(language), title, since)
    const { unlessAhead, nextTime } = await beginImport()
    const since = unlessAhead(
      await this.shared.getLastIndicesUpdate(firebaseId, language, personalTitle(firebaseId, title)),
    )
    const items = await read(since)
    const changes = indexChanges(items, since)
    // Another meaning of a removed word may still be there.
    if (changes.wordIndexDelete.length > 0) {
      const present = new Set(indexChanges(await read(0)).wordIndex)
      changes.wordIndex.push(...changes.wordIndexDelete.filter((text) => present.has(text)))
    }
    return { ...changes, time: nextTime(items, since) }
  }
}

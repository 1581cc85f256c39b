import { AppConfig } from '#/core/AppConfig'
import { ownerOfCourse, PERSONAL, personalTitle } from '#/core/courseTitle'
import { LanguageTables } from '#/core/LanguageTables'
import type { PersonalCourse } from '#/core/SharedStorageService'
import { listKeys, readText, removeEntries, writeText } from './entries'
import type { LocalDatabaseService } from './LocalDatabaseService'
import { courseDatabase, type ProgressRow, progressDatabase, userDatabase, type WordRow } from './schema'
import { newSyncBase, writeSyncBase } from './sync/syncBase'
import type { CourseFields } from './sync/userData'
import { changeWords, forgetWords } from './sync/words'
import type { TableStore } from './TableStore'

const { TABLE_NAME_SESSIONS, TABLE_NAME_USER_LANGUAGES, TABLE_NAME_USER_LANGUAGES_TOPICS, TABLE_NAME_USER_PROGRESS } =
  AppConfig

const entriesOf = async (owner: string) => (await listKeys()).filter((key) => key.includes(personalTitle(owner, '')))

/** Copies the words of own courses, their translations and the progress in them to another account. */
async function copyOwnCourses(owner: string, account: string): Promise<void> {
  for (const key of await entriesOf(owner)) {
    const text = await readText(key)
    const renamed = text?.replaceAll(personalTitle(owner, ''), personalTitle(account, ''))
    if (renamed !== undefined) await writeText(key.replaceAll(owner, account), renamed)
  }
}

function renameOwnCourses(store: TableStore, account: string): void {
  for (const table of [TABLE_NAME_USER_LANGUAGES, TABLE_NAME_USER_LANGUAGES_TOPICS, TABLE_NAME_SESSIONS])
    if (store.tableExists(table))
      store.update<CourseFields>(table, {}, (row) => {
        const owner = ownerOfCourse(row.Title)
        return owner ? { ...row, Title: row.Title.replace(owner, account) } : row
      })
}

/** The courses of a user's own words. They have their owner's account in their titles. */
export const ownCourses = {
  /** Returns those whose words are on the device, even if the user has given them up. */
  async getOwnCourses(this: LocalDatabaseService, account: string): Promise<PersonalCourse[]> {
    if (!account) return []
    const title = personalTitle(account, PERSONAL)
    const languages = Object.keys(LanguageTables.LLONGTOL)
    const hasWords = await Promise.all(
      languages.map((language) => this.checkDatabaseExists(courseDatabase(language, title))),
    )
    return languages.filter((_, index) => hasWords[index]).map((language) => ({ language, title }))
  },

  /**
   * Removes words that come back under new numbers, and moves their progress there. Nothing of it stays for words that
   * get the old numbers.
   */
  async renumberWords(
    this: LocalDatabaseService,
    userId: number,
    language: string,
    title: string,
    words: ReadonlyMap<number, Pick<WordRow, 'ID' | 'Package'>>,
  ): Promise<void> {
    if (words.size === 0) return
    // Progress first: as long as the words are there, an interrupted run is repeated.
    await this.databaseConnector.changeDatabase(progressDatabase(userId, courseDatabase(language, title)), (store) => {
      if (!store.tableExists(TABLE_NAME_USER_PROGRESS)) return
      const rows = store.look<ProgressRow>(TABLE_NAME_USER_PROGRESS)
      const learnt = rows.flatMap((row) => {
        const word = words.get(Number(row.WordID))
        return word ? { ...row, WordID: word.ID, Package: word.Package } : []
      })
      forgetWords(store, [...words.keys()], [])
      changeWords(store, (Change) => {
        for (const { ID: _id, ...row } of learnt) {
          const isSame = ({ WordID }: Readonly<ProgressRow>) => Number(WordID) === row.WordID
          const [storedRow] = store.look<ProgressRow>(TABLE_NAME_USER_PROGRESS, isSame)
          // Another device may have brought it there already.
          if (storedRow && storedRow.Phase >= row.Phase) continue
          store.deleteRows<ProgressRow>(TABLE_NAME_USER_PROGRESS, isSame)
          store.insert(TABLE_NAME_USER_PROGRESS, { ...row, Change })
        }
      })
    })
    await this.removeWords(language, title, new Set(words.keys()))
  },

  async removeOwnCourses(this: LocalDatabaseService, account: string): Promise<void> {
    await removeEntries(await entriesOf(account))
  },

  /**
   * Prepares the user's data for a new account. The cloud has nothing of it, so the next upload is a whole one. The
   * caller then changes the user's row; until then, the former account counts, with all that it has.
   */
  async beginAccount(this: LocalDatabaseService, userId: number, account: string): Promise<void> {
    const { databaseConnector } = this
    const database = userDatabase(userId)
    const courses = await databaseConnector
      .lookAtTable<CourseFields>(database, TABLE_NAME_USER_LANGUAGES)
      .catch(() => [])
    const { FirebaseId } = await this.getUserRow(userId)
    const owners = new Set([FirebaseId, ...courses.map(({ Title }) => ownerOfCourse(Title))])
    for (const owner of owners) if (owner && owner !== account) await copyOwnCourses(owner, account)
    const begin = (store: TableStore) => {
      renameOwnCourses(store, account)
      writeSyncBase(store, newSyncBase(account, { Beginning: true }))
    }
    await databaseConnector.changeDatabase(database, begin, { replacesDamaged: true })
  },
}

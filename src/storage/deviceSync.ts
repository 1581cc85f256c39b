/**
 * The device's side of the sync: `mergeRecord` merges the cloud's record into the device's data, `beginUpload` returns what
 * the cloud lacks, and `endUpload` stores that it has arrived. The README explains the sync's terms.
 */
import { AppConfig } from '#/core/AppConfig'
import { isPersonalCourse } from '#/core/courseTitle'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { UserModel } from '#/core/records/UserModel'
import { getDeviceId } from '#/platform/device'
import { AsyncStorageService } from './AsyncStorageService'
import type { LocalDatabaseService } from './LocalDatabaseService'
import { courseDatabase, type ProgressRow, progressDatabase, userDatabase } from './schema'
import { hasCloudLostData, type Transfer } from './sync/cloudLoss'
import { byCourse, itemsWith, type List, type UserRecord } from './sync/cloudRecord'
import { type Keys, lostKeys, numberedKey } from './sync/keys'
import { type Fields, isSame } from './sync/merge'
import { mergeAfterLoss, usualMerge } from './sync/mergeRecord'
import { agreedProfile, changedProfile, profileOf, type UserRow } from './sync/profile'
import {
  type Attempt,
  agreeOn,
  findAttempt,
  lastSeenRecord,
  newSyncBase,
  readSyncBase,
  type SentChanges,
  type SyncBase,
  writeSyncBase,
} from './sync/syncBase'
import { type CourseKey, courseKey, KINDS, readUserData, takeCompanyOfOldRecord, type UserData } from './sync/userData'
import { indexesOfChanges, latestChange, NONE_SENT, noneSent, wordsToSend } from './sync/words'
import { isDamage, type TableStore } from './TableStore'

const { DB_NAME_MAIN, TABLE_NAME_USER, TABLE_NAME_USER_LANGUAGES } = AppConfig

/** What the cloud lacks. */
export interface Upload {
  key: string
  /** The keys to be written, by device: `key`, and those that the cloud has lost, as the upload brings back their data. */
  keys: Keys
  /** The record's `lastUpload` so far. If it has changed when the upload arrives, the cloud refuses the upload. */
  lastUpload: number | null
  /** The data that the cloud has so far. */
  cloudData: UserData
  /** All data of the device. What differs from `cloudData` is sent. */
  data: UserData
  /** The changed fields. */
  profile: Fields
  /** The courses with changed words. `rows` are all words of the course, and `changed` the indexes of the changed ones. */
  words: { language: string; title: string; rows: ProgressRow[]; changed: number[] }[]
}

/** Whether the device's words of a course are deleted if the record has none. Unsent words stay in any case. */
async function followsEmptyRecord(
  service: LocalDatabaseService,
  user: UserModel,
  course: UserLanguageModel,
  { Beginning }: SyncBase,
): Promise<boolean> {
  const [language, title] = [course.getLanguage(), course.getTitle()]
  try {
    await service.databaseConnector.openDatabase(progressDatabase(user.getId(), courseDatabase(language, title)))
    // The user can remove words from a personal course. Another device may have removed the last one.
    return isPersonalCourse(title) && !Beginning
  } catch (error) {
    // Damaged words are lost anyway. After another error, such as a busy disk, the words may still be there.
    return isDamage(error)
  }
}

/** Returns the record's words by course. An empty list deletes the device's words. */
async function findWordLists(
  service: LocalDatabaseService,
  user: UserModel,
  record: UserRecord,
  base: SyncBase,
): Promise<Map<CourseKey, List>> {
  const lists = new Map(byCourse(record.wordsProgress))
  const wereWordsRead = record.wordsProgress !== undefined
  if (!wereWordsRead) return lists
  for (const course of await service.getUserLanguages(user)) {
    const key = courseKey({ Language: course.getLanguage(), Title: course.getTitle() })
    if (!lists.has(key) && (await followsEmptyRecord(service, user, course, base))) lists.set(key, [])
  }
  return lists
}

/** Resets the time of the last import: the next one compares all words with the cloud's, and sends the missing ones. */
async function resetPersonalImports(service: LocalDatabaseService, { Account }: SyncBase): Promise<void> {
  for (const { language, title } of await service.getOwnCourses(Account))
    await new AsyncStorageService().setLastDictionaryUpdate(Account, language, title, 0)
}

/** Returns the courses with unsent words, and the change numbers that the cloud has once these have arrived. */
async function findUnsentWords(
  service: LocalDatabaseService,
  user: UserModel,
  base: SyncBase,
): Promise<{ words: Upload['words']; sentChanges: SentChanges }> {
  const words: Upload['words'] = []
  const isAfterLoss = Boolean(base.SetBack)
  // The cloud may also have lost words of deleted courses. They are sent once the user adds the course again.
  const coursesEverSynced = base.Steps.flatMap(({ Words }) => Object.keys(Words))
  const sentChanges = { ...(isAfterLoss ? noneSent(coursesEverSynced) : base.Words) }
  for (const course of await service.getUserLanguages(user)) {
    const [language, title] = [course.getLanguage(), course.getTitle()]
    const key = courseKey({ Language: language, Title: title })
    const database = progressDatabase(user.getId(), courseDatabase(language, title))
    const store = await service.databaseConnector.openDatabase(database)
    const sent = isAfterLoss ? NONE_SENT : (base.Words[key] ?? 0)
    if (latestChange(store) <= sent) continue
    words.push({ language, title, rows: wordsToSend(store), changed: indexesOfChanges(store, sent) })
    sentChanges[key] = latestChange(store)
  }
  return { words, sentChanges }
}

export const deviceSync = {
  /** Rejects when the user was deleted, which may happen while the cloud answers. */
  async getUserRow(this: LocalDatabaseService, userId: number): Promise<Readonly<UserRow>> {
    const [row] = await this.databaseConnector.lookAtTable<UserRow>(DB_NAME_MAIN, TABLE_NAME_USER, { ID: userId })
    if (!row) throw new Error('The user was deleted from this device meanwhile')
    return row
  },

  /** Returns the sync base. If the account has none yet, stores a new one. */
  async getSyncBase(this: LocalDatabaseService, user: UserModel): Promise<SyncBase> {
    const [userId, account] = [user.getId(), user.getFirebaseId()]
    const store = await this.databaseConnector.openDatabase(userDatabase(userId)).catch((error) => {
      // Replace only a damaged database.
      if (!isDamage(error)) throw error
    })
    const storedBase = store && readSyncBase(store)
    if (storedBase?.Account === account) return storedBase
    const { FirebaseId } = await this.getUserRow(userId)
    if ((FirebaseId ?? '') !== account) throw new Error('The user has got another account meanwhile')
    // Early versions of the app had no sync base, and an interrupted move to another account leaves the sync base of that
    // account. In both cases, the data may have been sent already.
    const hasData = store && (storedBase || store.tableExists(TABLE_NAME_USER_LANGUAGES))
    const newBase = newSyncBase(account, hasData ? { Beginning: true, Data: readUserData(store) } : {})
    const write = (store: TableStore) => writeSyncBase(store, newBase)
    await this.databaseConnector.changeDatabase(userDatabase(userId), write, { replacesDamaged: true })
    return newBase
  },

  /**
   * Merges the cloud's record into the device's data. Returns whether anything was new.
   *
   * `expectedMark` is the `Mark` that the sync base had before the record was read. If another window has synced since, this
   * returns 'outdated': read the record again.
   */
  async mergeRecord(
    this: LocalDatabaseService,
    user: UserModel,
    record: UserRecord,
    expectedMark?: number | null,
  ): Promise<boolean | 'outdated'> {
    const userId = user.getId()
    await this.getUserRow(userId)
    const base = await this.getSyncBase(user)
    const hasOtherWindowSynced = ({ Mark }: SyncBase) => expectedMark !== undefined && expectedMark !== Mark
    if (hasOtherWindowSynced(base)) return 'outdated'
    const isAfterLoss = hasCloudLostData(base, record)
    // The cloud may also have lost words of personal courses. Do this first: if the app ends before the merge is complete, the
    // next sync repeats both.
    if (isAfterLoss) await resetPersonalImports(this, base)
    const phoneId = await getDeviceId().catch(() => base.Phone)
    const prepareMerge = isAfterLoss ? mergeAfterLoss : usualMerge
    const merge = prepareMerge(base, record, phoneId)

    let profiles: Transfer['profiles'] = [{}, {}]
    const hasNewProfile = await this.databaseConnector.changeDatabase(DB_NAME_MAIN, (store) => {
      const [row] = store.look<UserRow>(TABLE_NAME_USER, { ID: userId })
      if (!row) return false
      const merged = merge.mergeProfile(row)
      profiles = [agreedProfile(row), agreedProfile(merged)]
      if (!isSame(row, merged)) store.update<UserRow>(TABLE_NAME_USER, { ID: userId }, () => merged)
      return !isSame(profileOf(row), profileOf(merged))
    })

    const wordLists = await findWordLists(this, user, record, base)
    let hasNewWords = false
    for (const [key, list] of wordLists) {
      const words = itemsWith<ProgressRow>(list, 'WordID')
      const mergeWords = (store: TableStore) => merge.mergeWords(store, key, words)
      // The course "English/Basic" has the database "EnglishBasic".
      const database = progressDatabase(userId, key.replace('/', ''))
      if (await this.databaseConnector.changeDatabase(database, mergeWords, { replacesDamaged: true }))
        hasNewWords = true
    }

    const transfer: Transfer = {
      profiles,
      courses: [...wordLists.keys()],
      isFromCompany: record.user.UpdateBusinessUserLanguages === true,
    }
    // This comes last, as it stores the new sync base. If the app ends before, the next sync merges the record again.
    const mergeData = (store: TableStore) => {
      const currentBase = readSyncBase(store)
      // Without a sync base, the database was lost meanwhile. Its missing data must not count as removed by the user.
      if (!currentBase || hasOtherWindowSynced(currentBase)) return 'outdated'
      // Prepare the merge again: another window may have stored an attempt in the sync base.
      const hasNewData = prepareMerge(currentBase, record, phoneId).mergeData(store, transfer)
      return takeCompanyOfOldRecord(store, record.user.CompanyID) || hasNewData
    }
    const database = userDatabase(userId)
    const hasNewData = await this.databaseConnector.changeDatabase(database, mergeData, { replacesDamaged: true })
    return hasNewData === 'outdated' ? hasNewData : hasNewData || hasNewProfile || hasNewWords
  },

  async getWordsToSend(this: LocalDatabaseService, userId: number, course: string): Promise<ProgressRow[]> {
    return wordsToSend(await this.databaseConnector.openDatabase(progressDatabase(userId, course)))
  },

  /** Returns what the cloud lacks, and stores it as an attempt. Returns null if that is nothing, unless `isForced`. */
  async beginUpload(this: LocalDatabaseService, user: UserModel, isForced = false): Promise<Upload | null> {
    const userId = user.getId()
    const row = await this.getUserRow(userId)
    const base = await this.getSyncBase(user)
    const ownProfile = profileOf(row)
    const changedFields = changedProfile(base.SetBack?.Profile ?? agreedProfile(row), ownProfile)
    const { words, sentChanges } = await findUnsentWords(this, user, base)

    return this.databaseConnector.changeDatabase(userDatabase(userId), (store) => {
      const currentBase = readSyncBase(store)
      if (!currentBase) return null
      const cloud = lastSeenRecord(currentBase)
      const data = readUserData(store)
      const isDataChanged = KINDS.some((kind) => !isSame(data[kind], cloud.Data[kind]))
      const isAnythingUnsent =
        isDataChanged || words.length > 0 || Object.keys(changedFields).length > 0 || Boolean(currentBase.SetBack)
      if (!isAnythingUnsent && !isForced) return null
      const uploadCount = currentBase.Count + 1
      const key = numberedKey(uploadCount)
      const attempt: Attempt = { Key: key, Data: data, Words: sentChanges, Profile: ownProfile }
      writeSyncBase(store, { ...currentBase, Count: uploadCount, Attempts: [...currentBase.Attempts, attempt] })
      return {
        key,
        keys: { ...lostKeys(currentBase.Keys, cloud.Keys), [currentBase.Device]: key },
        // From `base`, not `currentBase`: if another window has synced since the words were read, they are outdated. The cloud
        // then refuses the upload.
        lastUpload: lastSeenRecord(base).Mark,
        cloudData: cloud.Data,
        data,
        profile: changedFields,
        words,
      }
    })
  },

  /**
   * Stores that the upload has arrived, and that the record's `lastUpload` is now `newMark`. If this fails, the next sync
   * finds the upload's key in the record.
   */
  async endUpload(this: LocalDatabaseService, user: UserModel, { key, keys }: Upload, newMark: number): Promise<void> {
    const attempt = findAttempt(await this.getSyncBase(user), key)
    if (!attempt) return
    const profiles = [agreedProfile(await this.getUserRow(user.getId())), attempt.Profile] as const
    const agreed = { account: user.getFirebaseId(), profile: attempt.Profile, key }
    // If a sync of another window has found the key first, the row already has this profile or a newer one.
    await this.databaseConnector.updateTable<UserRow>(DB_NAME_MAIN, TABLE_NAME_USER, { ID: user.getId() }, (row) =>
      row.Agreed?.key === key ? row : { ...row, Agreed: agreed },
    )
    await this.databaseConnector.changeDatabase(userDatabase(user.getId()), (store) => {
      const base = readSyncBase(store)
      if (!base || !findAttempt(base, key)) return
      const state = {
        Data: attempt.Data,
        Words: attempt.Words,
        Mark: newMark,
        Keys: { ...lastSeenRecord(base).Keys, ...keys },
        Attempts: [],
      }
      writeSyncBase(store, agreeOn(base, state, { profiles, courses: Object.keys(attempt.Words) }))
    })
  },

  /** Stores what other users see of this user, once it was written for them. */
  noteTold(this: LocalDatabaseService, userId: number, told: Fields): Promise<void> {
    return this.databaseConnector.changeDatabase(userDatabase(userId), (store) => {
      const base = readSyncBase(store)
      if (base) writeSyncBase(store, { ...base, Told: told })
    })
  },
}

/**
 * The device's side of the sync: `takeRecord` merges the cloud's record into the device's data, `beginUpload` returns what
 * the cloud lacks, and `endUpload` stores that it has arrived. `README.md` has an example.
 */
import { AppConfig } from '#/core/AppConfig'
import { isPersonalCourse } from '#/core/courseTitle'
import type { UserModel } from '#/core/records/UserModel'
import { getDeviceId } from '#/platform/device'
import { AsyncStorageService } from './AsyncStorageService'
import type { LocalDatabaseService } from './LocalDatabaseService'
import { courseDatabase, type ProgressRow, progressDatabase, userDatabase } from './schema'
import { agreedAfterLoss, findLostSteps, hasCloudLostData, type OtherChanges, stepsTo } from './sync/cloudLoss'
import { byCourse, itemsWith, markOf, toUserData, type UserRecord } from './sync/cloudRecord'
import { type Keys, lostKeys, makeKey, numberedKey } from './sync/keys'
import { type Fields, isSame, withChanges } from './sync/merge'
import {
  agreedProfile,
  changedProfile,
  cloudProfile,
  mergeProfile,
  mergeProfileAfterLoss,
  profileOf,
  type UserRow,
} from './sync/profile'
import { type Attempt, lastSeenCloud, newSyncBase, readSyncBase, type SyncBase, writeSyncBase } from './sync/syncBase'
import {
  type CourseKey,
  courseKey,
  inBoth,
  KINDS,
  lowerTotals,
  mergeUserData,
  readUserData,
  takeCompanyOfOldRecord,
  type UserData,
  withEntries,
} from './sync/userData'
import { countChanges, indexesOfChanges, NONE_SENT, noneSent, takeWords, wordsToSend } from './sync/words'
import { isDamage, type TableStore } from './TableStore'

const { DB_NAME_MAIN, TABLE_NAME_USER, TABLE_NAME_USER_LANGUAGES } = AppConfig

/** What the cloud lacks. */
export interface Upload {
  /** The key that the upload leaves in the cloud. */
  key: string
  /** By device: `key`, and the keys that the cloud has lost and gets back with this upload. */
  keys: Keys
  /** The number of the cloud's latest upload before this one. */
  mark: number | null
  /** The data that the cloud had then. */
  agreed: UserData
  /** All data of the device. What differs from `agreed` is sent. */
  data: UserData
  /** Only the changed fields. */
  profile: Fields
  /** The courses with changed words. `rows` are all words of the course, and `changed` the indexes of those to be sent. */
  words: { language: string; title: string; rows: ProgressRow[]; changed: number[] }[]
}

/**
 * An upload of this device that has arrived without an answer. If the device was restored from a backup that is older than
 * the upload, it knows only the key.
 */
type Arrived = Pick<Attempt, 'Key'> & Partial<Attempt>

const findAttempt = ({ Attempts }: SyncBase, key: string) => Attempts.find((attempt) => attempt.Key === key)

function findArrived(base: SyncBase, { uploads }: UserRecord): Arrived | undefined {
  const key = uploads?.[base.Device]
  if (key === undefined || key === base.Keys[base.Device]) return undefined
  return findAttempt(base, key) ?? { Key: key }
}

/** Returns the data that device and cloud had in common before the changes that are to be merged, or the best guess. */
function agreedData(store: TableStore, base: SyncBase, record: UserRecord, arrived: Arrived | undefined): UserData {
  if (arrived?.Data) return arrived.Data
  if (!base.Beginning && !arrived) return base.Data
  const cloud = toUserData(record, {})
  // The first sync. Where the cloud has an entry, too, the device's first value counts as agreed: only later changes win.
  if (!arrived) return lowerTotals(inBoth(base.Data, cloud), cloud)
  // The device was restored and doesn't know what it has sent. Where both have an entry, the device's value counts as sent.
  // So the cloud's wins.
  return lowerTotals(withEntries(base.Data, inBoth(readUserData(store), cloud)), cloud)
}

/**
 * A course keeps its words if the cloud has none of them. Returns the exceptions, where only unsent words stay: damaged
 * courses, and personal ones, as another device may have removed the last word.
 */
async function findCoursesToEmpty(service: LocalDatabaseService, user: UserModel, { Beginning }: SyncBase) {
  const found: CourseKey[] = []
  for (const course of await service.getUserLanguages(user)) {
    const [language, title] = [course.getLanguage(), course.getTitle()]
    const database = progressDatabase(user.getId(), courseDatabase(language, title))
    const followsCloud = await service.databaseConnector.openDatabase(database).then(
      () => !Beginning && isPersonalCourse(title),
      // Any other error, such as a busy disk, leaves the course as it is.
      (error) => isDamage(error),
    )
    if (followsCloud) found.push(courseKey({ Language: language, Title: title }))
  }
  return found
}

/**
 * Makes the next import of the user's personal courses download the whole lists of words, and send the words that the
 * cloud lacks.
 */
async function resetPersonalImports(service: LocalDatabaseService, { Account }: SyncBase): Promise<void> {
  for (const { language, title } of await service.getOwnCourses(Account))
    await new AsyncStorageService().setLastDictionaryUpdate(Account, language, title, 0)
}

/**
 * Returns `Device` and `Phone` for the new sync base. A device that was restored from a backup gets a new id, as the phone
 * that was backed up may still use the old one.
 */
function identify(phoneId: string | undefined, base: SyncBase, isRestored = false): Pick<SyncBase, 'Device' | 'Phone'> {
  const isOtherPhone = base.Phone !== undefined && base.Phone !== phoneId
  // Without the old id, the device couldn't find out whether its attempts have arrived.
  const needsOldId = base.Attempts.length > 0
  if (isRestored || (isOtherPhone && !needsOldId)) return { Device: makeKey(), Phone: phoneId }
  // Don't store another phone yet: once there are no attempts, a sync has to notice it, and change `Device`.
  return { Device: base.Device, Phone: base.Phone ?? phoneId }
}

/** Returns the sync base to be stored when device and cloud agree again. */
function nextBase(
  { Beginning: _beginning, SetBack: _setBack, ...base }: SyncBase,
  agreed: Pick<SyncBase, 'Data' | 'Words' | 'Mark' | 'Keys' | 'Attempts'>,
  otherChanges: OtherChanges,
): SyncBase {
  const next = { ...base, ...agreed }
  return { ...next, Steps: stepsTo(next, base, otherChanges) }
}

/**
 * How `takeRecord` merges a record: first into the list of users, then into each course's words, then into the user's data.
 */
interface Merge {
  mergeProfile(row: UserRow): UserRow
  /**
   * Returns for `takeWords` up to which number the changes to a course's words count as sent. `sentSwitches` is the same for
   * those that switched a word off or on, or began it anew.
   */
  sentWords(course: CourseKey): [sent: number, sentSwitches?: number]
  /** Merges the user's database, and stores the new sync base there. Returns whether anything is new. */
  mergeData(store: TableStore, otherChanges: OtherChanges): boolean
}

/** The usual merge. Afterwards, whatever differs from the cloud is unsent. */
function usualMerge(base: SyncBase, record: UserRecord, phoneId: string | undefined): Merge {
  const arrived = findArrived(base, record)
  const isRestored = arrived !== undefined && !arrived.Data
  const words = arrived?.Words ?? base.Words
  return {
    mergeProfile: (row) => mergeProfile(row, record, arrived),
    sentWords: (course) => {
      const sent = words[course] ?? 0
      // A restored device may not know which words were last switched off or on. So all switches count as sent: the cloud's
      // state wins.
      return isRestored ? [sent, Number.POSITIVE_INFINITY] : [sent]
    },
    mergeData(store, otherChanges) {
      const agreed = agreedData(store, base, record, arrived)
      const cloud = toUserData(record, agreed)
      const isNew = mergeUserData(store, agreed, cloud)
      const keys = record.uploads ?? {}
      // After another upload, the cloud refuses these attempts. Compare keys: after a loss, the numbers repeat.
      const attempts = isSame(keys, base.Keys) ? base.Attempts : []
      const next = nextBase(
        { ...base, ...identify(phoneId, { ...base, Attempts: attempts }, isRestored) },
        { Data: cloud, Words: words, Mark: markOf(record), Keys: keys, Attempts: attempts },
        otherChanges,
      )
      // `isSame` ignores an empty `SetBack`, which has to go, too.
      if (base.SetBack || !isSame(base, next)) writeSyncBase(store, next)
      return isNew
    },
  }
}

/**
 * The merge with a cloud that has lost uploads. `SetBack` holds what the cloud has now. The rest of the sync base stays, to
 * tell what was lost, until an upload has brought that back.
 */
function mergeAfterLoss(base: SyncBase, record: UserRecord, phoneId: string | undefined): Merge {
  const hasLostAll = !record.user.FirebaseId
  const lostSteps = hasLostAll ? undefined : findLostSteps(base, record)
  return {
    mergeProfile: (row) => mergeProfileAfterLoss(row, record, lostSteps),
    sentWords(course) {
      if (hasLostAll) return [NONE_SENT]
      // If the lost steps had no words of this course, the cloud still has what was sent.
      return [lostSteps?.Words[course] ?? base.Words[course] ?? 0]
    },
    mergeData(store, otherChanges) {
      const own = readUserData(store)
      const agreed = agreedAfterLoss(base.Data, own, toUserData(record, {}), lostSteps)
      const cloud = toUserData(record, agreed)
      const isNew = mergeUserData(store, agreed, cloud)
      // What the device has just taken from the cloud is agreed.
      const data = withChanges(base.Data, own, readUserData(store)) as UserData
      const keys = record.uploads ?? {}
      // The new step has only what came after the last sync. If that already knew of the loss, its keys are in `SetBack`.
      const lastSeen = { ...base, Keys: lastSeenCloud(base).Keys }
      writeSyncBase(store, {
        ...base,
        ...identify(phoneId, base),
        Data: data,
        Steps: stepsTo({ ...base, Data: data, Keys: keys }, lastSeen, otherChanges),
        SetBack: { Data: cloud, Mark: markOf(record), Keys: keys, Profile: cloudProfile(record) },
        // The cloud may also have lost what other users were told.
        Told: undefined,
      })
      return isNew
    },
  }
}

export const userSync = {
  /** Rejects when the user was deleted, which may happen while the cloud answers. */
  async getUserRow(this: LocalDatabaseService, userId: number): Promise<Readonly<UserRow>> {
    const [row] = await this.databaseConnector.lookAtTable<UserRow>(DB_NAME_MAIN, TABLE_NAME_USER, { ID: userId })
    if (!row) throw new Error('The user was deleted from this device meanwhile')
    return row
  },

  /** Returns the sync base. If the account has none yet, stores a new one: later changes then count as unsent. */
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
    // The device may have data of an early version of the app, which had no sync base, or of the user's former account.
    const hasData = store && (storedBase || store.tableExists(TABLE_NAME_USER_LANGUAGES))
    const newBase = newSyncBase(account, hasData ? { Beginning: true, Data: readUserData(store) } : {})
    const write = (store: TableStore) => writeSyncBase(store, newBase)
    await this.databaseConnector.changeDatabase(userDatabase(userId), write, { replacesDamaged: true })
    return newBase
  },

  /**
   * Merges the cloud's record into the device's data. Returns whether anything was new. Pass as `since` the `Mark` of the
   * sync base from before the record was read: if another window has synced meanwhile, this returns null. Then read the
   * record again.
   */
  async takeRecord(
    this: LocalDatabaseService,
    user: UserModel,
    record: UserRecord,
    since?: number | null,
  ): Promise<boolean | null> {
    const userId = user.getId()
    await this.getUserRow(userId)
    const base = await this.getSyncBase(user)
    const isRecordOutdated = ({ Mark }: SyncBase) => since !== undefined && since !== Mark
    if (isRecordOutdated(base)) return null
    const isAfterLoss = hasCloudLostData(base, record)
    // The cloud may lack words of personal courses, too. Do this before the merge: if the app ends in between, the next sync
    // does both.
    if (isAfterLoss) await resetPersonalImports(this, base)
    const phoneId = await getDeviceId().catch(() => base.Phone)
    const makeMerge = isAfterLoss ? mergeAfterLoss : usualMerge
    const merge = makeMerge(base, record, phoneId)

    let profiles: OtherChanges['profiles'] = [{}, {}]
    let hasRemoteChanges = await this.databaseConnector.changeDatabase(DB_NAME_MAIN, (store) => {
      const [row] = store.look<UserRow>(TABLE_NAME_USER, { ID: userId })
      if (!row) return false
      const merged = merge.mergeProfile(row)
      profiles = [agreedProfile(row), agreedProfile(merged)]
      if (!isSame(row, merged)) store.update<UserRow>(TABLE_NAME_USER, { ID: userId }, () => merged)
      return !isSame(profileOf(row), profileOf(merged))
    })

    const wordLists = new Map(byCourse(record.wordsProgress))
    if (record.wordsProgress !== undefined)
      for (const key of await findCoursesToEmpty(this, user, base)) if (!wordLists.has(key)) wordLists.set(key, [])
    for (const [key, list] of wordLists) {
      const rows = itemsWith<ProgressRow>(list, 'WordID')
      const take = (store: TableStore) => takeWords(store, rows, ...merge.sentWords(key))
      // The course "English/Basic" has the database "EnglishBasic".
      const database = progressDatabase(userId, key.replace('/', ''))
      if (await this.databaseConnector.changeDatabase(database, take, { replacesDamaged: true }))
        hasRemoteChanges = true
    }

    const otherChanges: OtherChanges = {
      profiles,
      courses: [...wordLists.keys()],
      isFromCompany: record.user.UpdateBusinessUserLanguages === true,
    }
    // Last, as it stores the new sync base: if the app ends before that, the next sync merges the record again.
    const takeData = (store: TableStore) => {
      const currentBase = readSyncBase(store)
      // Without a sync base, the database was lost meanwhile. Don't take what it lacks for deleted.
      if (!currentBase || isRecordOutdated(currentBase)) return null
      // Not `merge`: another window may have begun an upload meanwhile, which is in `currentBase`.
      const isNew = makeMerge(currentBase, record, phoneId).mergeData(store, otherChanges)
      return takeCompanyOfOldRecord(store, record.user.CompanyID) || isNew
    }
    const database = userDatabase(userId)
    const hasNewData = await this.databaseConnector.changeDatabase(database, takeData, { replacesDamaged: true })
    return hasNewData === null ? null : hasNewData || hasRemoteChanges
  },

  /** Returns a course's words as the cloud stores them. */
  async getWordsToSend(this: LocalDatabaseService, userId: number, course: string): Promise<ProgressRow[]> {
    return wordsToSend(await this.databaseConnector.openDatabase(progressDatabase(userId, course)))
  },

  /**
   * Returns what the cloud lacks, to be sent now, and stores it as an attempt. Returns null if the cloud lacks nothing,
   * unless an upload `isWanted` in any case.
   */
  async beginUpload(this: LocalDatabaseService, user: UserModel, isWanted = false): Promise<Upload | null> {
    const userId = user.getId()
    const row = await this.getUserRow(userId)
    const base = await this.getSyncBase(user)
    const ownProfile = profileOf(row)
    const changedFields = changedProfile(base.SetBack?.Profile ?? agreedProfile(row), ownProfile)

    // After a loss, the cloud may lack any word. Courses that the user has given up still have `days`: their words aren't
    // sent now, but count as unsent, in case the course comes back.
    const allCourses = Object.keys(base.Data.days ?? {})
    const sentChanges = base.SetBack ? noneSent(allCourses) : { ...base.Words }
    const changedCourses: Upload['words'] = []
    for (const course of await this.getUserLanguages(user)) {
      const [language, title] = [course.getLanguage(), course.getTitle()]
      const key = courseKey({ Language: language, Title: title })
      const store = await this.databaseConnector.openDatabase(progressDatabase(userId, courseDatabase(language, title)))
      const count = countChanges(store)
      const sent = base.SetBack ? NONE_SENT : (base.Words[key] ?? 0)
      if (count <= sent) continue
      sentChanges[key] = count
      changedCourses.push({ language, title, rows: wordsToSend(store), changed: indexesOfChanges(store, sent) })
    }

    return this.databaseConnector.changeDatabase(userDatabase(userId), (store) => {
      const currentBase = readSyncBase(store)
      if (!currentBase) return null
      const cloud = lastSeenCloud(currentBase)
      const data = readUserData(store)
      const isChanged = Boolean(currentBase.SetBack) || KINDS.some((kind) => !isSame(data[kind], cloud.Data[kind]))
      if (!isWanted && !isChanged && changedCourses.length === 0 && Object.keys(changedFields).length === 0) return null
      const uploadCount = currentBase.Count + 1
      const key = numberedKey(uploadCount)
      const attempt: Attempt = { Key: key, Data: data, Words: sentChanges, Profile: ownProfile }
      writeSyncBase(store, { ...currentBase, Count: uploadCount, Attempts: [...currentBase.Attempts, attempt] })
      return {
        key,
        keys: { ...lostKeys(currentBase.Keys, cloud.Keys), [currentBase.Device]: key },
        // Not of `currentBase`: if another window has synced since the words were read, the cloud has to refuse them.
        mark: lastSeenCloud(base).Mark,
        agreed: cloud.Data,
        data,
        profile: changedFields,
        words: changedCourses,
      }
    })
  },

  /**
   * Stores that the upload has arrived, and is number `mark` in the cloud. If that fails, the next sync finds the upload's
   * key in the cloud.
   */
  async endUpload(this: LocalDatabaseService, user: UserModel, { key, keys }: Upload, mark: number): Promise<void> {
    const attempt = findAttempt(await this.getSyncBase(user), key)
    if (!attempt) return
    const profiles = [agreedProfile(await this.getUserRow(user.getId())), attempt.Profile] as const
    const agreed = { account: user.getFirebaseId(), profile: attempt.Profile, key }
    // A sync of another window may already have found the key, and agreed on a later profile.
    await this.databaseConnector.updateTable<UserRow>(DB_NAME_MAIN, TABLE_NAME_USER, { ID: user.getId() }, (row) =>
      row.Agreed?.key === key ? row : { ...row, Agreed: agreed },
    )
    await this.databaseConnector.changeDatabase(userDatabase(user.getId()), (store) => {
      const base = readSyncBase(store)
      if (!base || !findAttempt(base, key)) return
      const state = {
        Data: attempt.Data,
        Words: attempt.Words,
        Mark: mark,
        Keys: { ...lastSeenCloud(base).Keys, ...keys },
        Attempts: [],
      }
      writeSyncBase(store, nextBase(base, state, { profiles, courses: Object.keys(attempt.Words) }))
    })
  },

  /** Stores what other users have been told of this one. */
  noteTold(this: LocalDatabaseService, userId: number, told: Fields): Promise<void> {
    return this.databaseConnector.changeDatabase(userDatabase(userId), (store) => {
      const base = readSyncBase(store)
      if (base) writeSyncBase(store, { ...base, Told: told })
    })
  },
}

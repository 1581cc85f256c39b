/**
 * The device's side of keeping a user's record the same everywhere: `takeRecord` brings in what the cloud has,
 * `beginUpload` returns what the cloud lacks, and `endUpload` notes that it has arrived.
 */
import { AppConfig } from '#/core/AppConfig'
import { isPersonalCourse } from '#/core/courseTitle'
import type { UserModel } from '#/core/records/UserModel'
import { getDeviceId } from '#/platform/device'
import { AsyncStorageService } from './AsyncStorageService'
import type { LocalDatabaseService } from './LocalDatabaseService'
import { courseDatabase, type ProgressRow, progressDatabase, userDatabase } from './schema'
import { byCourse, itemsWith, markOf, toUserData, type UserRecord } from './sync/cloudRecord'
import { type Keys, lostKeys, makeKey, numberedKey } from './sync/keys'
import { type Fields, isSame, withChanges } from './sync/merge'
import {
  agreedProfile,
  changedProfile,
  cloudProfile,
  keepProfile,
  mergeProfile,
  profileOf,
  type UserRow,
} from './sync/profile'
import { agreedAfterLoss, findLostSteps, isCloudSetBack, type OtherChanges, stepsTo } from './sync/setBack'
import { type Attempt, newSyncBase, readSyncBase, type SyncBase, writeSyncBase } from './sync/syncBase'
import {
  type CourseKey,
  courseKey,
  inBoth,
  KINDS,
  lowerTotals,
  mergeUserData,
  readUserData,
  takeOldCompany,
  type UserData,
  withEntries,
} from './sync/userData'
import { countChanges, NONE_SENT, placesOfChanges, takeWords, wordsToSend } from './sync/words'
import { isDamage, type TableStore } from './TableStore'

const { DB_NAME_MAIN, TABLE_NAME_USER, TABLE_NAME_USER_LANGUAGES } = AppConfig

/** What the cloud lacks. */
export interface Upload {
  key: string
  /** By device: `key`, and the keys of uploads that the cloud has lost and gets back with this one. */
  keys: Keys
  /** The number of the cloud's latest upload before this one. */
  mark: number | null
  /** The cloud's data then. */
  agreed: UserData
  data: UserData
  /** Only the changed fields. */
  profile: Fields
  /** `changed` are the places of the rows that the cloud lacks. */
  words: { language: string; title: string; rows: ProgressRow[]; changed: number[] }[]
}

/**
 * An upload that has arrived, though this device got no answer. If the device was restored from an older backup, the key is
 * all that it knows.
 */
type Arrived = Pick<Attempt, 'Key'> & Partial<Attempt>

const findAttempt = ({ Attempts }: SyncBase, key: string) => Attempts.find((attempt) => attempt.Key === key)

function findArrived(base: SyncBase, { uploads }: UserRecord): Arrived | undefined {
  const key = uploads?.[base.Device]
  if (key === undefined || key === base.Keys[base.Device]) return undefined
  return findAttempt(base, key) ?? { Key: key }
}

/** Returns the data that device and cloud had in common before the changes that are to be merged. */
function agreedData(store: TableStore, base: SyncBase, record: UserRecord, arrived: Arrived | undefined): UserData {
  if (arrived?.Data) return arrived.Data
  if (!base.Beginning && !arrived) return base.Data
  // Nobody has noted it: what both have now counts, with the lower totals.
  const cloud = toUserData(record, {})
  const shared = arrived ? withEntries(base.Data, inBoth(readUserData(store), cloud)) : inBoth(base.Data, cloud)
  return lowerTotals(shared, cloud)
}

/**
 * Returns the courses that have no words if the cloud has none of them: damaged ones, and personal ones, whose last word may
 * have been removed on another device.
 */
async function findEmptyCourses(service: LocalDatabaseService, user: UserModel, { Beginning }: SyncBase) {
  const empty: CourseKey[] = []
  for (const course of await service.getUserLanguages(user)) {
    const [language, title] = [course.getLanguage(), course.getTitle()]
    const database = progressDatabase(user.getId(), courseDatabase(language, title))
    const followsCloud = await service.databaseConnector
      .openDatabase(database)
      .then(() => !Beginning && isPersonalCourse(title), isDamage)
    if (followsCloud) empty.push(courseKey({ Language: language, Title: title }))
  }
  return empty
}

/** Makes the next import of own words download the whole lists, and send the words that the cloud lacks. */
async function resetOwnWordImports(service: LocalDatabaseService, { Account }: SyncBase): Promise<void> {
  for (const { language, title } of await service.getOwnCourses(Account))
    await new AsyncStorageService().setLastDictionaryUpdate(Account, language, title, 0)
}

/**
 * Returns the device's id among the user's devices: a new one when its storage comes from a backup, as the phone that was
 * backed up may still use the old one.
 */
function deviceFor(phone: string | undefined, base: SyncBase, isForgotten = false) {
  const isOtherPhone = base.Phone !== undefined && base.Phone !== phone
  // With attempts, keep the old id: only by it, the device finds out whether they have arrived.
  const isRestored = isForgotten || (isOtherPhone && base.Attempts.length === 0)
  return isRestored ? { Device: makeKey(), Phone: phone } : { Device: base.Device, Phone: base.Phone ?? phone }
}

/** The sync base to store when the device and the cloud agree again. */
function nextBase(
  { Beginning: _beginning, SetBack: _setBack, ...base }: SyncBase,
  agreed: Pick<SyncBase, 'Data' | 'Words' | 'Mark' | 'Keys' | 'Attempts'>,
  otherChanges: OtherChanges,
  record?: UserRecord,
): SyncBase {
  const next = { ...base, ...agreed }
  return { ...next, Steps: stepsTo(next, base, otherChanges, record) }
}

/** Merges a record into its three places on the device, in this order. */
interface Merge {
  profile(row: UserRow): UserRow
  /** What `takeWords` needs to know about a course: up to which change to its words the cloud has them. */
  sentWords(course: CourseKey): [sent: number, switched?: number]
  /** Merges the user's database, and stores the next sync base there. Returns whether anything is new. */
  data(store: TableStore, otherChanges: OtherChanges): boolean
}

/** For a cloud as the device knows it, or newer. After the merge, whatever differs from it is unsent. */
function mergeNewer(base: SyncBase, record: UserRecord, phone: string | undefined): Merge {
  const arrived = findArrived(base, record)
  const isForgotten = arrived !== undefined && !arrived.Data
  const words = arrived?.Words ?? base.Words
  return {
    profile: (row) => mergeProfile(row, record, arrived),
    // A forgotten upload may have sent any switch: those of the cloud count.
    sentWords: (course) => [words[course] ?? 0, isForgotten ? Number.POSITIVE_INFINITY : undefined],
    data(store, otherChanges) {
      const agreed = agreedData(store, base, record, arrived)
      const cloud = toUserData(record, agreed)
      const isNew = mergeUserData(store, agreed, cloud)
      const keys = record.uploads ?? {}
      // Attempts can still arrive until another upload has. Compare the keys: a cloud that was set back repeats the numbers.
      const attempts = isSame(keys, base.Keys) ? base.Attempts : []
      const next = nextBase(
        { ...base, ...deviceFor(phone, { ...base, Attempts: attempts }, isForgotten) },
        { Data: cloud, Words: words, Mark: markOf(record), Keys: keys, Attempts: attempts },
        otherChanges,
        record,
      )
      // `isSame` takes an empty `SetBack` for none.
      if (base.SetBack || !isSame(base, next)) writeSyncBase(store, next)
      return isNew
    },
  }
}

/**
 * For a cloud that was set back: restored from an old backup. The sync base stays as it was, but for values that the device
 * takes from the cloud, until an upload has brought back what the cloud has lost.
 */
function mergeOlder(base: SyncBase, record: UserRecord, phone: string | undefined): Merge {
  // None when the cloud has lost the whole record.
  const loss = record.user.FirebaseId ? findLostSteps(base, record) : undefined
  return {
    profile: (row) => keepProfile(row, record, loss),
    sentWords: (course) => [loss ? (loss.Words[course] ?? base.Words[course] ?? 0) : NONE_SENT],
    data(store, otherChanges) {
      const own = readUserData(store)
      const agreed = agreedAfterLoss(base.Data, own, toUserData(record, {}), loss)
      const cloud = toUserData(record, agreed)
      const isNew = mergeUserData(store, agreed, cloud)
      const data = withChanges(base.Data, own, readUserData(store)) as UserData
      const keys = record.uploads ?? {}
      // An earlier sync may have seen the loss: only what has come since makes a new step.
      const lastSeen = { ...base, Keys: (base.SetBack ?? base).Keys }
      writeSyncBase(store, {
        ...base,
        ...deviceFor(phone, base),
        Data: data,
        Steps: stepsTo({ ...base, Data: data, Keys: keys }, lastSeen, otherChanges, record),
        SetBack: { Data: cloud, Mark: markOf(record), Keys: keys, Profile: cloudProfile(record) },
        // Others' copies of what they see of the user may have been set back, too.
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

  /**
   * Returns what device and cloud last agreed on, and stores a first version if there is none: later changes count as
   * unsent.
   */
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
    // Keep data of an older version of the app, and data whose move to another account was interrupted.
    const hasData = store && (storedBase || store.tableExists(TABLE_NAME_USER_LANGUAGES))
    const newBase = newSyncBase(account, hasData ? { Beginning: true, Data: readUserData(store) } : {})
    const write = (store: TableStore) => writeSyncBase(store, newBase)
    await this.databaseConnector.changeDatabase(userDatabase(userId), write, { replacesDamaged: true })
    return newBase
  },

  /**
   * Merges the cloud's record into what the device has, and returns whether anything was new. `since` is the mark that the
   * device knew before the record was read: if another window has taken a newer one since, it returns null, and the record
   * has to be read again. The user's database comes last: after a sudden end before that, the record is taken once more.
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
    const isOld = ({ Mark }: SyncBase) => since !== undefined && since !== Mark
    if (isOld(base)) return null
    const isSetBack = isCloudSetBack(base, record)
    // The cloud may lack own words, too. Do it first: once the loss is noted, a sudden end would skip this.
    if (isSetBack) await resetOwnWordImports(this, base)
    const phone = await getDeviceId().catch(() => base.Phone)
    const makeMerge = isSetBack ? mergeOlder : mergeNewer
    const merge = makeMerge(base, record, phone)
    let profiles: OtherChanges['profiles'] = [{}, {}]
    let hasRemoteChanges = await this.databaseConnector.changeDatabase(DB_NAME_MAIN, (store) => {
      const [row] = store.look<UserRow>(TABLE_NAME_USER, { ID: userId })
      if (!row) return false
      const merged = merge.profile(row)
      profiles = [agreedProfile(row), agreedProfile(merged)]
      if (!isSame(row, merged)) store.update<UserRow>(TABLE_NAME_USER, { ID: userId }, () => merged)
      return !isSame(profileOf(row), profileOf(merged))
    })

    const lists = new Map(byCourse(record.wordsProgress))
    if (record.wordsProgress !== undefined)
      for (const key of await findEmptyCourses(this, user, base)) if (!lists.has(key)) lists.set(key, [])
    for (const [key, list] of lists) {
      const rows = itemsWith<ProgressRow>(list, 'WordID')
      const take = (store: TableStore) => takeWords(store, rows, ...merge.sentWords(key))
      const database = progressDatabase(userId, key.replace('/', ''))
      if (await this.databaseConnector.changeDatabase(database, take, { replacesDamaged: true }))
        hasRemoteChanges = true
    }

    const takeData = (store: TableStore) => {
      const currentBase = readSyncBase(store)
      // Without a sync base, what is missing was lost, not deleted: the device has to begin anew.
      if (!currentBase || isOld(currentBase)) return null
      // Another window may have noted an upload meanwhile.
      const isNew = makeMerge(currentBase, record, phone).data(store, { profiles, courses: [...lists.keys()] })
      return takeOldCompany(store, record.user.CompanyID) || isNew
    }
    const database = userDatabase(userId)
    const hasNewData = await this.databaseConnector.changeDatabase(database, takeData, { replacesDamaged: true })
    return hasNewData === null ? null : hasNewData || hasRemoteChanges
  },

  /** A course's words as the cloud keeps them. */
  async getWordsToSend(this: LocalDatabaseService, userId: number, course: string): Promise<ProgressRow[]> {
    return wordsToSend(await this.databaseConnector.openDatabase(progressDatabase(userId, course)))
  },

  /**
   * Returns all that the cloud lacks, and notes this upload before it is sent. Null when the cloud lacks nothing, unless an
   * upload `isWanted` in any case.
   */
  async beginUpload(this: LocalDatabaseService, user: UserModel, isWanted = false): Promise<Upload | null> {
    const userId = user.getId()
    const row = await this.getUserRow(userId)
    const base = await this.getSyncBase(user)
    const ownProfile = profileOf(row)
    const changedFields = changedProfile(base.SetBack?.Profile ?? agreedProfile(row), ownProfile)

    // A cloud that was set back may also lack words of courses that the user has given up: if they come back, send all.
    const allCourses = Object.keys(base.Data.days ?? {})
    const wordChanges = base.SetBack
      ? Object.fromEntries(allCourses.map((course) => [course, NONE_SENT]))
      : { ...base.Words }
    const changedCourses: Upload['words'] = []
    for (const course of await this.getUserLanguages(user)) {
      const [language, title] = [course.getLanguage(), course.getTitle()]
      const key = courseKey({ Language: language, Title: title })
      const store = await this.databaseConnector.openDatabase(progressDatabase(userId, courseDatabase(language, title)))
      const count = countChanges(store)
      const sent = base.SetBack ? NONE_SENT : (base.Words[key] ?? 0)
      if (count <= sent) continue
      wordChanges[key] = count
      changedCourses.push({ language, title, rows: wordsToSend(store), changed: placesOfChanges(store, sent) })
    }

    return this.databaseConnector.changeDatabase(userDatabase(userId), (store) => {
      const currentBase = readSyncBase(store)
      if (!currentBase) return null
      const cloud = currentBase.SetBack ?? currentBase
      const data = readUserData(store)
      const isChanged = Boolean(currentBase.SetBack) || KINDS.some((kind) => !isSame(data[kind], cloud.Data[kind]))
      if (!isWanted && !isChanged && changedCourses.length === 0 && Object.keys(changedFields).length === 0) return null
      const uploadCount = currentBase.Count + 1
      const key = numberedKey(uploadCount)
      const attempt: Attempt = { Key: key, Data: data, Words: wordChanges, Profile: ownProfile }
      writeSyncBase(store, { ...currentBase, Count: uploadCount, Attempts: [...currentBase.Attempts, attempt] })
      return {
        key,
        keys: { ...lostKeys(currentBase.Keys, cloud.Keys), [currentBase.Device]: key },
        // Not of `currentBase`: another window may have taken newer words since these were read.
        mark: (base.SetBack ?? base).Mark,
        agreed: cloud.Data,
        data,
        profile: changedFields,
        words: changedCourses,
      }
    })
  },

  /**
   * Notes that the upload has arrived, as the cloud's number `mark`. If that fails, the cloud's copy of the key tells
   * it later.
   */
  async endUpload(this: LocalDatabaseService, user: UserModel, { key, keys }: Upload, mark: number): Promise<void> {
    const attempt = findAttempt(await this.getSyncBase(user), key)
    if (!attempt) return
    const profiles = [agreedProfile(await this.getUserRow(user.getId())), attempt.Profile] as const
    const agreed = { account: user.getFirebaseId(), profile: attempt.Profile, key }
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
        Keys: { ...(base.SetBack ?? base).Keys, ...keys },
        Attempts: [],
      }
      writeSyncBase(store, nextBase(base, state, { profiles, courses: Object.keys(attempt.Words) }))
    })
  },

  /** Stores what others have been told of the user. */
  noteTold(this: LocalDatabaseService, userId: number, told: Fields): Promise<void> {
    return this.databaseConnector.changeDatabase(userDatabase(userId), (store) => {
      const base = readSyncBase(store)
      if (base) writeSyncBase(store, { ...base, Told: told })
    })
  },
}
